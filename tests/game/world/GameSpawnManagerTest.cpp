#include "game/combat/core/records/CreationParameters.h"
#include "game/combat/core/records/TargetFilterParameter.h"
#include "game/core/events/APIEventManager.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

constexpr int biterId = 501001;
constexpr int bossId = BattleRig::idleBoss;

} // namespace

TEST(GameSpawnManager, SearchesFindTheNewestOfTheNearestThatCanBeSeen) {
    BattleRig battle;
    auto hero = battle.Hero();
    auto left = battle.Monster(biterId, {-4, 0, 0});
    auto right = battle.Monster(biterId, {4, 0, 0});
    const TargetFilterParameter enemies{hero, TargetFilter::Enemy};
    GameSpawnManager& objects = battle.Objects();

    EXPECT_EQ(right, objects.GetNearestUnit({}, 4, true, enemies));
    EXPECT_EQ(objects.GetNearestUnit({}, 3.99f, true, enemies), nullptr);
    EXPECT_EQ(left, objects.GetNearestUnit({}, enemies, 5, false, 45, {-1, 0, 0.5f}));
    EXPECT_EQ(objects.GetUnitInRanges({}, 5, false, enemies), (std::vector{right, left}));

    battle.Wall({2, 0, 0});
    EXPECT_EQ(left, objects.GetNearestUnit({}, 5, true, enemies));
    EXPECT_EQ(right, objects.GetNearestUnit({}, 5, false, enemies));
}

TEST(GameSpawnManager, ClearingAWaveKillsAllButTheExcepted) {
    BattleRig battle;
    auto hero = battle.Hero();
    auto biter = battle.Monster(biterId, {-4, 0, 0});
    auto boss = battle.Monster(bossId, {4, 0, 0});
    const Ref<InGameObject> spared[]{hero};
    battle.Objects().RemoveAllAttackableUnit(spared, false, CharacterType::BossMonster);

    EXPECT_TRUE(biter->IsDead() && biter->IsForcedDie);
    EXPECT_EQ(battle.Objects().Units(), (std::vector{hero, boss}));
    battle.Run(10);
    EXPECT_FALSE(biter) << "its body is back in the pool";
}

TEST(GameSpawnManager, AMonsterInTheMakingDoesNotReachTheNextFloor) {
    BattleRig battle;
    auto making = battle.Controller().CreateMonster(biterId, 1, {0, 0, 4}, glm::quat(1, 0, 0, 0), false);
    battle.Objects().ClearAll();
    battle.Run(1);
    EXPECT_TRUE(making.WasCancelled());
    EXPECT_TRUE(battle.Objects().Units().empty());
}

TEST(GameSpawnManager, ASummonedMonsterJumpsInAndCannotBeHurtUntilAfterItsLanding) {
    BattleRig battle;
    APIEventManager::Dispatcher().PostEvent(
        EventID::SpawnMonster,
        SpawnMonsterParameter{.MonsterID = biterId, .Position = {5, 0, 5}, .Level = 1, .OriginPos = {1, 0, 1}});
    battle.Run(0.3);
    const auto monster = battle.Objects().Units().at(0);
    EXPECT_GT(monster->Position().y, 4);
    battle.Run(0.5);
    EXPECT_NEAR(glm::distance(monster->Position(), {5, 0, 5}), 0, 0.1);
    EXPECT_TRUE(monster->GodMode);
    battle.Run(0.3);
    EXPECT_FALSE(monster->GodMode);
}
