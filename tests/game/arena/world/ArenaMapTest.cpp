/*
 * Plays short scenes on an arena server and checks how heroes, props, power-ups and the shrinking
 * zone act on each other and what joined clients see. A test draws a small map in letters, takes
 * the real one or does without a map, then moves simulated time on with `Run` or `Settle`. Global
 * searches such as `FindAll` answer for the app that is current: called directly they look at the
 * server, inside `On` at that client. Zone tests must set their timings before `StartZone`,
 * because the zone waits until then. Where a test expects `Mistakes()` to be empty, a stray
 * warning fails it too.
 */
#include "engine/models/Solid.h"
#include "engine/navigation/NavigationScene.h"
#include "engine/navigation/PathFinder.h"
#include "engine/network/MemoryNetwork.h"
#include "engine/physics/Collider.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/world/map/DeadZoneView.h"
#include "game/arena/world/map/MapObject.h"
#include "game/arena/world/powerups/PowerUpCollector.h"
#include "game/arena/world/powerups/PowerUpEntity.h"
#include "game/arena/world/props/GrassBushProp.h"
#include "game/arena/world/props/HardProp.h"
#include "game/arena/world/props/LevelCrateProp.h"
#include "game/arena/world/props/LevelHealingPointProp.h"
#include "tests/game/arena/world/ArenaMapRig.h"

#include <gtest/gtest.h>

using namespace arena;
using namespace engine;

namespace {

// Passed to `Run` as the frame length for long waits, so that 20 s take 400 frames.
constexpr double longFrame = 0.05; // seconds

// The text is pasted into JSON as it is, so it must be a whole array. "[]" gives a map without
// letters, whereas an empty string would give the real map.
ArenaMapRig::Options Drawn(std::string rows) {
    return {.rows = std::move(rows)};
}

// Uses the same 0.4 as the path search below, so both judge the ground by one measure.
bool IsOpenGround(glm::vec2 point) {
    return navigationScene->Grid()->IsWalkable(point, 0.4f);
}

// Doubles the half width so that it compares directly with the full `Size().x` of the server's
// collider. It has to run inside `On`, or it would look for the view on the server.
float ShownZoneWidth() {
    return 2 * FindFirst<DeadZoneView>()->HalfWidth();
}

void DropPowerUp(const std::string& id, glm::vec3 at) {
    Post(CoreGameplayEventID::CreatePowerUp, CreatePowerUpEventData{id, at});
}

// Starts at -1 so that a count that was not reported differs from a reported zero.
struct PowerUpCounter : Watched {
    int count = -1;
    void Show(int shown) { count = shown; }
};

} // namespace

// Six seats get six spawn points more than 20 apart. These and the props then become targets for
// one path search each from the origin.
TEST(ArenaMap, EverySpawnPointAndPropOfTheRealMapCanBeReachedFromTheCentre) {
    ArenaMapRig rig({});
    std::vector<glm::vec3> places;
    for (int seat = 0; seat < 6; ++seat) {
        const glm::vec3 point = rig.Map().GetSpawnPoint().Position();
        // `places` holds the earlier points alone at this time, so a point is not compared with
        // itself.
        for (const glm::vec3& other : places) EXPECT_GT(glm::distance(point, other), 20);
        EXPECT_TRUE(IsOpenGround({point.x, point.z}));
        places.push_back(point);
    }
    // The seventh request starts the round again at the first point.
    EXPECT_EQ(rig.Map().GetSpawnPoint().Position(), places[0]);
    for (const BaseDynamicProp* prop : FindAll<BaseDynamicProp>()) places.push_back(prop->Position());
    // Six spawn points and at least 25 props: without this, a map that lost its props would pass
    // the loop below with little to check.
    EXPECT_GT(places.size(), 30u);

    PathFinder finder;
    for (const glm::vec3& place : places) {
        // A prop such as a crate blocks the ground it stands on, so the path may end beside it.
        // Its last corner has to come within 1.3 of the place.
        const auto path = finder.Find(*navigationScene->Grid(), {0, 0}, {place.x, place.z}, 0.4f);
        EXPECT_LT(glm::distance(path.corners.back(), {place.x, place.z}), 1.3f) << place.x << ", " << place.z;
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

// The list is emptied after the map is set up, which leaves `GetSpawnPoint` to fall back to the
// origin and report it.
TEST(ArenaMap, WithoutSpawnPointsHeroesStandAtTheOrigin) {
    ArenaMapRig rig(Drawn("[]"));
    rig.Map().mapObject->spawnPoints.clear();
    EXPECT_EQ(rig.Map().GetSpawnPoint().Position(), glm::vec3(0));
    EXPECT_NE(rig.Mistakes().find("no spawn points"), std::string::npos);
}

// The letter C puts down the body overridden here, whose prop id has no record. The place holder
// must go although nothing could take its place, and the log must name the id.
TEST(ArenaMap, APlaceHolderWithoutARecordLeavesNothing) {
    ArenaMapRig rig({.rows = R"(["C"])",
                     .files = {{"bodies/ArenaPvpGameplay/Props/CrateSpot.json",
                                R"({"PropPlaceHolder": {"shouldReplacePropId": "piano"}})"}}});
    EXPECT_TRUE(FindAll<PropPlaceHolder>().empty());
    EXPECT_TRUE(FindAll<BaseDynamicProp>().empty());
    EXPECT_NE(rig.Mistakes().find("Cannot find data for map prop [piano]"), std::string::npos);
}

// The single letter lies at the origin between two heroes on the z axis. The gunner shoots and
// walks towards the target at once, so one run answers both questions.
TEST(ArenaMap, WallsStopHeroesAndShotsAndPondsOnlyHeroes) {
    const std::pair<std::string, bool> cases[] = {{"#", true}, {"~", false}, {"C", true}};
    for (const auto& [letter, stopsShots] : cases) {
        SCOPED_TRACE(letter);
        ArenaMapRig rig(Drawn("[\"" + letter + "\"]"));
        ArenaHero& gunner = rig.Hero({.weapon = "201001", .at = {0, 0, -2}});
        ArenaHero& target = rig.Hero({0, 0, 2});
        gunner.Attack({0, 0, 1});
        gunner.SetMoving({0, 0, 1});
        rig.Run(1);
        // The target keeps full hit points exactly when the obstacle stops shots, so this fails in
        // both directions: a shot through a wall or one caught by a pond.
        EXPECT_EQ(target.GetCurrentHp() == target.GetMaxHp(), stopsShots);
        // A letter covers one unit, so its near edge is at z = -0.5, and the hero halts about 0.4
        // before it.
        EXPECT_NEAR(gunner.Position().z, -0.9f, 0.1f);
        for (const HardProp* prop : FindAll<HardProp>()) EXPECT_FALSE(prop->IsSpawned());
        EXPECT_EQ(rig.Mistakes(), "");
    }
}

// No letters are drawn, so the border does not depend on the rows. Walking diagonally into two
// opposite corners tests all four sides; a hero that slipped out or stuck early would miss 29.1 by
// more than 0.15.
TEST(ArenaMap, TheHedgeKeepsHeroesInside) {
    ArenaMapRig rig(Drawn("[]"));
    for (const float side : {-1.0f, 1.0f}) {
        ArenaHero& hero = rig.Hero({28 * side, 0, 28 * side});
        hero.SetMoving({side, 0, side});
        rig.Run(1);
        EXPECT_LT(glm::distance(hero.Position(), glm::vec3(29.1f, 0, 29.1f) * side), 0.15f);
    }
}

TEST(ArenaMap, BushesHideAndWaveColumnByColumn) {
    // Eleven letters are centred on the origin, so they stand at x = -5 to 5: bushes at -5, -4 and
    // 5. The hero at -4.5 is between the first two.
    ArenaMapRig rig(Drawn(R"(["**........*"])"));
    ArenaHero& hero = rig.Hero({-4.5f, 0, 0});
    ArenaRig::Client& client = rig.Join();
    EXPECT_TRUE(hero.BushVision()->IsInBush());

    // A bush counts as waving while its pose differs from the default one. The lambda searches the
    // current app, so it serves both client and server.
    const auto waving = [] {
        std::string columns;
        for (const GrassBushProp* bush : FindAll<GrassBushProp>()) {
            if (bush->GetComponent<Animator>()->CurrentPose() != Pose())
                columns += fmt::format("{} ", bush->GetTransform().Position().x);
        }
        return columns;
    };
    // Column -5 is reached at 5 + 25 * 0.2 = 10 s and column -4 at 10.2 s, while column 5 has to
    // wait until 12 s. The server itself does not animate its bushes.
    rig.Run(10.3); // the wave sets out at x = -30 after 5 s, and takes 0.2 s a column
    EXPECT_EQ(client.On(waving), "-5 -4 ");
    EXPECT_EQ(waving(), "");
}

// The crate is hit before the client joins, so the lowered value has to come with the state a
// newcomer receives. The later hit of 0.5 checks that changes still arrive afterwards and that
// fractions survive.
TEST(ArenaCrate, ALateClientSeesItsLoweredHitPointsAndNoPlaceHolder) {
    ArenaMapRig rig(Drawn(R"(["C"])"));
    LevelCrateProp& crate = *FindFirst<LevelCrateProp>();
    rig.Hit(crate, 100);
    ArenaRig::Client& client = rig.Join();
    EXPECT_EQ(client.On(crate, &LevelCrateProp::CurrentHP), crate.MaxHP() - 100);
    EXPECT_EQ(client.On(crate, &LevelCrateProp::Team), ArenaTeam::Neutral);
    EXPECT_EQ(client.On(crate, &LevelCrateProp::Name), "Crate");
    // One child means that the graphic was loaded once and not twice.
    EXPECT_EQ(client.On(crate, [](auto& mirror) { return mirror.GraphicHolder()->Children().size(); }), 1u);
    EXPECT_TRUE(client.On([] { return FindAll<PropPlaceHolder>(); }).empty());

    rig.Hit(crate, 0.5f);
    rig.Settle();
    EXPECT_EQ(client.On(crate, &LevelCrateProp::CurrentHP), crate.MaxHP() - 100.5f);
    EXPECT_EQ(rig.Mistakes(), "");
}

// A mirror gets its position by asking for it after its spawn, and is not told of later moves.
TEST(ArenaCrate, AMirrorAsksOnceWhereItStands) {
    ArenaMapRig rig(Drawn(R"(["C"])"));
    rig.wires->delay = 0.1;
    ArenaRig::Client& client = rig.Join();
    // The drawn crate just lends its record. The crate under test is made by hand once the client
    // has joined, so that the test controls when its spawn sets out.
    const auto& row = *FindFirst<LevelCrateProp>()->PropData();
    BaseDynamicProp& crate = ServiceLocator::GetService<ArenaEntityCreator>()->CreateMapProp(
        row.entityLogicController, {5, 0, 5}, glm::quat(1, 0, 0, 0));
    crate.InitializeProp(row, 1);
    rig.Run(0.05); // its spawn is under way
    // This move overtakes the request, so the answer is 7 and not the 5 it was created at. The
    // move to 9 comes after the answer, and the mirror stays at 7.
    crate.SetPosition({7, 0, 5});
    rig.Run(0.6);
    crate.SetPosition({9, 0, 5});
    rig.Run(0.6);
    EXPECT_EQ(client.On(crate, [](auto& mirror) { return mirror.Position(); }), glm::vec3(7, 0, 5));
}

// Three letters centred on the origin put the crate at x = 1, where the ground is blocked until it
// breaks.
TEST(ArenaCrate, ABrokenOneDropsAPowerUpAndFreesTheWay) {
    ArenaMapRig rig(Drawn(R"(["..C"])"));
    EXPECT_FALSE(IsOpenGround({1, 0}));
    LevelCrateProp& crate = *FindFirst<LevelCrateProp>();
    rig.Hit(crate, 9999);
    // The second blow hits a crate that is already broken and must not drop a second power-up.
    rig.Hit(crate, 9999);
    rig.Settle();
    EXPECT_FALSE(FindFirst<LevelCrateProp>());
    EXPECT_TRUE(IsOpenGround({1, 0}));

    ASSERT_EQ(FindAll<PowerUpEntity>().size(), 1u);
    PowerUpEntity& powerUp = *FindFirst<PowerUpEntity>();
    EXPECT_EQ(powerUp.Position(), glm::vec3(1, 0, 0));
    EXPECT_TRUE(rig.Join().On(powerUp, &PowerUpEntity::Model));
    EXPECT_EQ(rig.Mistakes(), "");
}

// The point starts uncharged, as the first client sees, and is ready after 20 s. The second client
// joins then and has to learn the state on arrival.
TEST(ArenaHealingPoint, HealsOneFighterForEachCooldown) {
    ArenaMapRig rig(Drawn(R"(["H"])"));
    LevelHealingPointProp& point = *FindFirst<LevelHealingPointProp>();
    const auto showsReady = [](LevelHealingPointProp& mirror) { return mirror.healingOnVfx->IsActiveSelf(); };
    EXPECT_FALSE(rig.Join().On(point, showsReady));
    rig.Run(20, longFrame);
    ArenaRig::Client& late = rig.Join();
    EXPECT_TRUE(late.On(point, showsReady));

    ArenaHero& first = rig.Hero({-5, 0, 0});
    ArenaHero& second = rig.Hero({5, 0, 0});
    // Both are hurt at a distance, down to 100 of 1000, and then put at x = -0.5 and 0.5, so they
    // reach the point together.
    for (ArenaHero* hero : {&first, &second}) {
        rig.Hit(*hero, 900);
        hero->SetPosition(hero->Position() / 10.0f);
    }
    rig.Run(19, longFrame);
    // The sum is checked because either of them may be the one healed: 100 + 100 + 300. Nineteen
    // seconds are too short for another heal; two more bring the next 300.
    EXPECT_EQ(first.GetCurrentHp() + second.GetCurrentHp(), 200 + 300);
    EXPECT_FALSE(late.On(point, showsReady));
    rig.Run(2, longFrame);
    EXPECT_EQ(first.GetCurrentHp() + second.GetCurrentHp(), 200 + 600);
}

// Runs without a map, on a power-up record of its own with round numbers: 50 hit points and a
// tenth more attack.
class ArenaPowerUps : public testing::Test {
protected:
    // Drops them right where the eater stands, then lets 0.1 s pass for them to be picked up. What
    // the eater can't take stays on the ground.
    void Feed(ArenaHero& eater, int count) {
        for (int i = 0; i < count; ++i) DropPowerUp("tenth", eater.Position());
        rig.Run(0.1);
    }

    ArenaRig rig{{.files = {{"content/Mine.json", R"({"CoreGameplay/Configs/PowerUpEntityDatas": {
        "tenth": {"modelCode": "Peach", "flatHpBonus": 50, "percentAttackBonus": 10,
                  "colliderSize": {"class": "SphereColliderSize", "radius": 0.5}}}})"}}}};
};

// Each gain builds on the last: 100, 110, 121, 133.1, where plain adding would end at 130. Three
// times 50 raise both maximum and current hit points to 1150.
TEST_F(ArenaPowerUps, AttackCompoundsAndTheEleventhStaysOnTheGround) {
    ArenaHero& hero = rig.Hero();
    for (const float attack : {110.0f, 121.0f, 133.1f}) {
        Feed(hero, 1);
        EXPECT_NEAR(hero.GetAttackDamage(), attack, 0.01f);
    }
    EXPECT_EQ(hero.GetMaxHp(), 1150);
    EXPECT_EQ(hero.GetCurrentHp(), 1150);

    ArenaRig::Client& client = rig.Join();
    PowerUpCounter counter;
    client.On(*hero.GetComponent<PowerUpCollector>(),
              [&](PowerUpCollector& mirror) { mirror.onPowerUpCountChanged.Add(&counter, &PowerUpCounter::Show); });
    // Three eaten and eight more make eleven. The limit is ten, so the client's counter stops
    // there and one power-up is left lying.
    Feed(hero, 8);
    rig.Settle();
    EXPECT_EQ(counter.count, 10);
    EXPECT_EQ(client.On([] { return FindAll<PowerUpEntity>(); }).size(), 1u);
    EXPECT_EQ(rig.Mistakes(), "");
}

// Both are in reach in the same moment. 1000 + 1000 + 50 shows that the bonus was given once,
// whoever won it.
TEST_F(ArenaPowerUps, OfTwoWhoTouchOneOnlyOneGetsIt) {
    ArenaHero& left = rig.Hero({-0.5f, 0, 0});
    ArenaHero& right = rig.Hero({0.5f, 0, 0});
    DropPowerUp("tenth", {0, 0, 0});
    rig.Settle();
    EXPECT_EQ(left.GetMaxHp() + right.GetMaxHp(), 2050);
}

// Half is rounded down, 7 to 3, but a single one still drops and none gives none.
TEST_F(ArenaPowerUps, TheDeadDropHalfButAtLeastOne) {
    const std::pair<int, std::size_t> cases[] = {{0, 0}, {1, 1}, {3, 1}, {7, 3}, {10, 5}};
    for (const auto& [held, dropped] : cases) {
        // The heroes stand at x = 0, 5, 15, 35 and 50, far enough apart that nobody picks up
        // another's drop.
        const glm::vec3 place(5 * held, 0, 0);
        ArenaHero& hero = rig.Hero(place);
        Feed(hero, held);
        rig.Hit(hero, 9999);
        rig.Settle();
        EXPECT_EQ(FindAll<PowerUpEntity>().size(), dropped) << held;
        for (PowerUpEntity* powerUp : FindAll<PowerUpEntity>()) {
            EXPECT_TRUE(glm::all(glm::lessThanEqual(glm::abs(powerUp->Position() - place), {0.75f, 0, 0.75f})));
            // Clears the ground, so that the next case counts its own drops alone.
            powerUp->Remove();
        }
    }
}

// 59 letters put the crate at x = -29. The zone waits 10 s and then shrinks for 5 s from 60 to 54,
// so its edge comes to 27: the hero at 28.5 and the crate are left outside, the one at 26.5 is
// not.
TEST(ArenaZone, HurtsWhoeverItLeavesOutsideUntilTheyWalkBackIn) {
    ArenaMapRig rig(Drawn("[\"C" + std::string(58, '.') + "\"]"));
    ArenaHero& outer = rig.Hero({28.5f, 0, 5});
    ArenaHero& inner = rig.Hero({26.5f, 0, 0});
    rig.StartZone();
    rig.Run(9.9, longFrame);
    EXPECT_EQ(rig.Zone().safeZoneCollider->Size().x, 60);
    rig.Run(5.3, longFrame);
    EXPECT_EQ(rig.Zone().safeZoneCollider->Size(), glm::vec3(54, 40, 54));

    // Read after the shrinking, so that damage taken while the edge passed does not count.
    const float before = outer.GetCurrentHp();
    rig.Run(1.1);
    EXPECT_EQ(before - outer.GetCurrentHp(), 200);
    outer.SetPosition({20, 0, 5});
    // Gives the zone a moment to notice the return before the hit points are noted that must then
    // hold for 2 s.
    rig.Run(0.1);
    const float inside = outer.GetCurrentHp();
    rig.Run(2, longFrame);
    EXPECT_EQ(outer.GetCurrentHp(), inside);
    EXPECT_EQ(inner.GetCurrentHp(), 1000);
    EXPECT_EQ(FindFirst<LevelCrateProp>()->CurrentHP(), FindFirst<LevelCrateProp>()->MaxHP());
}

// Of 10'000 hit points a twentieth is 500, and 1.1 s outside cost two of those. The hero of 1000
// in the test above lost 200 in the same span, more than two twentieths, which would be 100.
TEST(ArenaZone, TakesATwentiethOfAVeteransHealth) {
    ArenaMapRig rig(Drawn("[]"));
    ArenaHero& veteran = rig.Hero({.at = {28.5f, 0, 5}, .stats = CharacterBaseStatData{.HP = 10'000, .ATK = 100}});
    rig.StartZone();
    rig.Run(15.2, longFrame);
    const float before = veteran.GetCurrentHp();
    rig.Run(1.1);
    EXPECT_EQ(before - veteran.GetCurrentHp(), 1000);
}

TEST(ArenaZone, AtSizeZeroNotEvenTheCentreIsSafe) {
    // With a wait of 1 s, ten steps of 10% take 10 * (1 + 0.5) = 15 s. Steps of 30% without
    // duration take four, the last cut short at zero, hence 4 s.
    const struct { float percent, duration, closesAfter; } cases[] = {{10, 0.5f, 15}, {30, 0, 4}};
    for (const auto& [percent, duration, closesAfter] : cases) {
        ArenaMapRig rig(Drawn("[]"));
        rig.Zone().safeZoneCountTime = 1;
        rig.Zone().sizeDecreasePercent = percent;
        rig.Zone().safeZoneChangeDuration = duration;
        ArenaHero& hero = rig.Hero();
        rig.StartZone();
        // 1/32 s has an exact binary value, so the frames add up without rounding error this close
        // to the deadline.
        rig.Run(closesAfter - 0.1, 1.0 / 32);
        EXPECT_EQ(hero.GetCurrentHp(), 1000);
        rig.Run(6, longFrame);
        EXPECT_TRUE(hero.IsDead());
        EXPECT_EQ(rig.Zone().safeZoneCollider->Size().x, 0);
    }
}

// Compares every client with the server twice a second. A step takes 1 + 2 s, so the ten steps are
// over after 30 s, and the 62 runs of 0.5 s last just beyond that.
TEST(ArenaZone, EveryClientSeesTheEdgeWhereTheBoxEnds) {
    ArenaMapRig rig(Drawn("[]"));
    rig.Zone().safeZoneCountTime = 1;
    rig.Zone().safeZoneChangeDuration = 2;
    std::vector<ArenaRig::Client*> clients{&rig.Join()};
    rig.StartZone();
    for (int half = 0; half < 64; ++half) {
        const bool joins = half == 6 || half == 15; // while it waits, and during a step
        if (joins)
            clients.push_back(&rig.Join());
        else
            rig.Run(0.5);
        // The edge moves 6 units in 2 s, so 0.45 allows a client to lag about 0.15 s behind.
        for (ArenaRig::Client* client : clients)
            ASSERT_NEAR(client->On(ShownZoneWidth), rig.Zone().safeZoneCollider->Size().x, 0.45f) << half;
    }
    EXPECT_EQ(clients[0]->On(ShownZoneWidth), 0);
    EXPECT_EQ(rig.Mistakes(), "");
}
