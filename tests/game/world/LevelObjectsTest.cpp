#include "engine/core/Rotation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/core/events/APIEventManager.h"
#include "game/flow/autoplay/Pilot.h"
#include "game/world/objects/GateDoors.h"
#include "game/world/objects/LevelTriggers.h"
#include "tests/game/world/MapRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

/// Counts an event in place of the mode controller, which would end the floor.
struct EventCount : Watched {
    explicit EventCount(EventID id) { APIEventManager::Dispatcher().RegisterListener(id, this, &EventCount::Hear); }
    void Hear() { ++count; }
    int count = 0;
};

TEST(LevelObjects, TheHeroStartsTheWavesAndLeavesByTheGateOnceItIsOpen) {
    MapRig battle;
    battle.Build(9991);
    EventCount triggered(EventID::OnTriggerSpawnArea), left(EventID::GoToNextLevel);
    auto hero = battle.Hero({6.5f, 0, 1.5f});
    battle.Run(0.1);
    EXPECT_EQ(triggered.count, 0);
    battle.Walk(*hero, {0, 0, 1}, 5);
    EXPECT_EQ(triggered.count, 1);
    EXPECT_NEAR(hero->Position().z, 15.6f, 0.1f); // at the far wall
    EXPECT_EQ(left.count, 0);
    const GateDoors& doors = *battle.map.ExitGate->GetComponent<GateDoors>();
    EXPECT_FALSE(doors.whileOpen->IsActive());

    APIEventManager::Dispatcher().PostEvent(EventID::GameLevelCleared);
    battle.Run(0.1);
    EXPECT_TRUE(doors.whileOpen->IsActive());
    EXPECT_GT(battle.map.ExitGate->PassedShare(), 0);
    EXPECT_EQ(left.count, 0) << "the gate's light comes first";
    battle.Run(0.5);
    EXPECT_EQ(left.count, 1);
}

TEST(LevelObjects, MonstersSetNothingOff) {
    MapRig battle;
    battle.Build(9991);
    EventCount triggered(EventID::OnTriggerSpawnArea), left(EventID::GoToNextLevel);
    battle.map.ExitGate->Open();
    battle.Monster(501001, {6.5f, 0, 8.5f});
    battle.Monster(501001, {6.5f, 0, 15.5f});
    battle.Run(2);
    EXPECT_EQ(triggered.count + left.count, 0);
}

/// A forced move, on that layer meanwhile.
void Fling(MapRig& battle, AttackableUnit& unit, glm::vec3 direction, float metres, std::string_view layer) {
    DashParameter dash{.DashLayerIndex = Layers::Find(layer)};
    dash.GetDirection = [=] { return direction; };
    dash.GetSpeed = [] { return 60.0f; };
    dash.GetEstimateDistance = [=] { return metres; };
    EXPECT_TRUE(unit.DashToDirection(dash, true));
    battle.Run(1, 0.05);
}

TEST(LevelObjects, NobodyIsThrownOutOfTheLevel) {
    MapRig battle;
    battle.Build(9993);
    const glm::vec3 start(6.5f, 0, 6.5f);
    for (const BattleRig::Unit& unit : {battle.Hero(start), battle.Monster(501001, {9.5f, 0, 7.5f})}) {
        battle.Run(2);
        for (const char* layer : {"Default", "Dash"}) {
            for (float degrees = 0; degrees < 360; degrees += 45) {
                unit->TeleportTo(start);
                Fling(battle, *unit, Rotation::DirectionOf(degrees), 30, layer);
                const glm::vec3 place = unit->Position();
                EXPECT_TRUE(place.x > 0 && place.x < 13 && place.z > 0 && place.z < 13) << layer << degrees;
                EXPECT_GT(glm::distance(place, start), 1);
            }
        }
    }
}

TEST(LevelObjects, PitsStopWalkersOnlyAndWallsStopShotsToo) {
    MapRig battle;
    battle.Build(9905); // up its middle: a pit from z = 4 to 6, a wall from 10 to 11
    auto hero = battle.Hero({6.5f, 0, 3});
    auto beyondPit = battle.Monster(BattleRig::idleBoss, {6.5f, 0, 7});
    auto beyondWall = battle.Monster(BattleRig::idleBoss, {6.5f, 0, 12});
    auto shoot = [&](AttackableUnit& target) {
        hero->NormalAttackSpell->Execute(&target, {0, 0, 1});
        battle.Run(2);
        return Health(target) < MaxHealth(target);
    };
    battle.Equip(*hero, 201001);
    battle.Walk(*hero, {0, 0, 1}, 2);
    EXPECT_LT(hero->Position().z, 4);
    EXPECT_TRUE(shoot(*beyondPit));

    beyondPit->TeleportTo({11, 0, 3});
    Fling(battle, *hero, {0, 0, 1}, 9, "Dash");
    EXPECT_NEAR(hero->Position().z, 9.6f, 0.1f);
    EXPECT_FALSE(shoot(*beyondWall));
}

TEST(LevelObjects, ADashThatWouldEndInAPitStopsOnItsRim) {
    MapRig battle;
    battle.Build(9905); // with a pit from z = 4 to 6
    auto hero = battle.Hero({6.5f, 0, 2.85f});
    const glm::vec3 start = hero->Position();
    for (float metres : {2.0f, 3.0f}) {
        for (float degrees : {-10.0f, 0.0f}) {
            const glm::vec3 end = start + Rotation::DirectionOf(degrees) * metres;
            hero->TeleportTo(start);
            DashParameter dash{.UseCalculatedDistance = true, .DashLayerIndex = Layers::Find("Dash")};
            dash.GetDirection = [=] { return glm::normalize(end - start); };
            dash.GetSpeed = [] { return 22.0f; };
            dash.GetCalculatedDistance = [&] {
                const GameObjectMovementController& mover = *hero->MoveController();
                return glm::distance(start, GameplayHelper::GetDashFinalPosition(start, end, mover.CharacterRadius(),
                                                                                 mover.GetObstacleLayerMask()));
            };
            ASSERT_TRUE(hero->DashToDirection(dash, true));
            battle.Run(1, 1.0 / 30); // as on a slow phone, where a second step would lead into it
            EXPECT_EQ(Health(*hero), MaxHealth(*hero)) << metres << " m, " << degrees;
            EXPECT_LT(hero->Position().z, 4);
        }
    }
}

TEST(LevelObjects, WattlesStopWalkersAndIceStopsShotsToo) {
    MapRig battle;
    auto shotsPass = [&](int map, int theme, glm::vec3 near, glm::vec3 far) {
        battle.Build(map, theme);
        auto hero = battle.Hero(near);
        auto beyond = battle.Monster(BattleRig::idleBoss, far);
        battle.Equip(*hero, 201001);
        battle.Walk(*hero, glm::normalize(far - near), 1.5);
        EXPECT_GT(glm::distance(hero->Position(), far), 1.5f) << map;
        hero->NormalAttackSpell->Execute(beyond.Get(), glm::normalize(far - near));
        battle.Run(1.5);
        return Health(*beyond) < MaxHealth(*beyond);
    };
    EXPECT_TRUE(shotsPass(3802, 8, {5.5f, 0, 11}, {9.5f, 0, 11})); // a fence at x = 7
    EXPECT_FALSE(shotsPass(3901, 9, {2.5f, 0, 9}, {8.5f, 0, 9}));  // an island from x = 4 to 6
}

TEST(LevelObjects, ADashThatEndsOverAPoolDoesNotStrandTheHero) {
    MapRig battle;
    battle.Build(9904); // a pool of five metres by three, around (8.5, 11.5)
    auto hero = battle.Hero({8.5f, 0, 8});
    battle.Run(1);
    Fling(battle, *hero, {0, 0, 1}, 3.5f, "Dash");
    battle.Walk(*hero, {0, 0, 1}, 1);
    battle.Walk(*hero, {1, 0, 0}, 0.2);
    EXPECT_FALSE(battle.map.IsPointBlockedByUnWalkableProp(hero->Position())) << hero->Position().z;
    EXPECT_NEAR(hero->Position().y, 0, 0.1f);
}

TEST(LevelObjects, BramblesHurtHeroesUntilTheyLeaveTheWholeThicket) {
    MapRig battle;
    battle.Build(9905); // brambles at x = 1.5 and 2.5
    auto monster = battle.Monster(501001, {10.5f, 0, 6.5f});
    auto hero = battle.Hero({1.5f, 0, 6.5f});
    auto isHurtAt = [&](float x) {
        while (hero->Position().x < x) battle.Walk(*hero, {1, 0, 0}, 0.02);
        battle.Run(0.1);
        const float before = Health(*hero);
        battle.Run(1.5);
        return Health(*hero) < before;
    };
    EXPECT_TRUE(isHurtAt(1.5f));
    EXPECT_TRUE(isHurtAt(2.5f));
    EXPECT_FALSE(isHurtAt(4));
    EXPECT_EQ(Health(*monster), MaxHealth(*monster));
}

TEST(LevelObjects, ADeadlyPitKillsWhoeverStepsIn) {
    MapRig battle;
    auto& volume = SceneObject::Create("Volume").AddComponent<BoxCollider>();
    volume.SetTrigger(true);
    volume.SetSize({2, 1, 2});
    SceneObject::Create("Pit").AddComponent<DeadObstacleTrigger>().originCollider = &volume;
    auto hero = battle.Hero({0, 0, -1.1f}); // stands on its rim
    battle.Run(1);
    Fling(battle, *hero, {0, 0, 1}, 3, "Dash");
    EXPECT_GT(hero->Position().z, 1.3f);
    EXPECT_EQ(Health(*hero), MaxHealth(*hero));
    battle.Walk(*hero, {0, 0, -1}, 0.3);
    EXPECT_TRUE(hero->IsDead());
}

TEST(LevelObjects, TheAutomaticPlayerWalksOnFromADeadlyPitsRim) {
    MapRig battle;
    battle.Build(9991);
    auto& volume = SceneObject::Create("Volume").AddComponent<BoxCollider>();
    volume.GetTransform().SetPosition({6.5f, 0, 4});
    volume.SetTrigger(true);
    volume.SetSize({6, 1, 6});
    SceneObject::Create("Pit").AddComponent<DeadObstacleTrigger>().originCollider = &volume;
    auto hero = battle.Hero({6.5f, 0, 6.75f}); // as after a dash across
    battle.map.ExitGate->Open();
    Pilot pilot;
    for (int step = 0; step < 100; ++step) {
        const glm::vec2 walk = pilot.Fight(*hero).walk;
        battle.Walk(*hero, {walk.x, 0, walk.y}, 0.02);
    }
    EXPECT_GT(hero->Position().z, 9);
}

} // namespace
