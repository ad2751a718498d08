/*
 * Checks how units walk, turn, dash and follow orders, by calling their movement methods and
 * reading back position, yaw, animator values and status votes. The tests build their battles with
 * UnitRig, so a hero or dummy starts with 100 HP and speed 5, and distances follow from speed
 * times time. Dashes are described by TestDash, which counts the calls of its hooks, while frames
 * are run by hand to show in which step a dash ends. A call that is refused leaves the unit where
 * it was, and several methods take a last argument that forces them through.
 */
#include "engine/animation/Animator.h"
#include "engine/core/Rotation.h"
#include "engine/physics/Layers.h"
#include "game/combat/core/units/MovementControllers.h"
#include "tests/game/combat/units/UnitRig.h"

using namespace game;

namespace {

float YawOf(const AttackableUnit& unit) {
    return engine::Rotation::YawOf(unit.FaceDirection());
}

} // namespace

TEST(Walking, GoesAtMoveSpeedAndStopsAtWalls) {
    UnitRig battle;
    auto hero = battle.Hero(UnitRig::plainHero);
    battle.Wall({0, 0, 3});
    // The vector is a direction times seconds: at speed 5, 0.2 along z moves the hero by 1.
    hero->MoveDirection({0, 0, 0.2f});
    EXPECT_NEAR(hero->Position().z, 1, 0.01);
    EXPECT_TRUE(hero->Animator()->Flag("running"));

    // Unhindered, ten steps of 5 * 0.1 would carry him from 1 to 6; the wall placed at z 3 holds
    // him near 2.15.
    for (int step = 0; step < 10; ++step) hero->MoveDirection({0, 0, 0.1f});
    EXPECT_NEAR(hero->Position().z, 2.15, 0.05);
    hero->StopMovement();
    EXPECT_FALSE(hero->Animator()->Flag("running"));
}

TEST(Walking, NeverLeadsUnderATallerBody) {
    UnitRig battle;
    auto hero = battle.Hero(UnitRig::plainHero);
    battle.Dummy({0, 0.9f, 1.5f});
    // Twenty steps of 5 * 0.02 add up to 2, enough to pass the raised body at z 1.5. The height
    // must stay exactly 0, so touching that body may not press the hero into the ground.
    for (int step = 0; step < 20; ++step) hero->MoveDirection({0, 0, 0.02f});
    EXPECT_EQ(hero->Position().y, 0);
}

TEST(Walking, IsRefusedWhileLockedOrStunnedUnlessForced) {
    // Pointers to members send both votes through the same checks, and a new battle for each keeps
    // the first vote from blocking the second round.
    for (auto status : {&CharacterStatus::LockMovement, &CharacterStatus::Stun}) {
        UnitRig battle;
        auto hero = battle.Hero(UnitRig::plainHero);
        (hero->Status().*status).AddModifier(true);
        hero->MoveDirection({0.2f, 0, 0});
        EXPECT_FALSE(hero->DashToDirection(TestDash(1).parameter));
        EXPECT_EQ(hero->Position().x, 0);
        // The vote still stands here; the forced call passes it and covers the full 5 * 0.2 = 1.
        hero->MoveDirection({0.2f, 0, 0}, true);
        EXPECT_NEAR(hero->Position().x, 1, 0.01);
    }
}

TEST(Turning, AHeldRotationResistsOrdinaryTurnsUntilItsTimeIsUp) {
    UnitRig battle;
    auto hero = battle.Hero(UnitRig::plainHero);
    hero->ApplySoftLockRotation({0, 90, 0}, 0.5f);
    // The turns are tried at 0, 0.2 and 0.4 s, all within the half second. After the third frame
    // 0.6 s have passed, so the same call then succeeds.
    for (int frame = 0; frame < 3; ++frame) {
        hero->RotateTo({0, -90, 0});
        EXPECT_NEAR(YawOf(*hero), 90, 0.01);
        battle.Frame(0.2);
    }
    hero->RotateTo({0, -90, 0});
    EXPECT_NEAR(YawOf(*hero), -90, 0.01);

    hero->ApplySoftLockRotation({0, 90, 0}, 5);
    // Force overrides a hold that has nearly all of its 5 s left.
    hero->RotateTo({0, 10, 0}, true);
    EXPECT_NEAR(YawOf(*hero), 10, 0.01);
}

TEST(Turning, AWeaponCarrierFacesItsTargetAndKeepsItForASecond) {
    UnitRig battle;
    CharacterData row = UnitRig::Row("ChampionCharacter", CharacterType::Champion);
    row.IsUseWeaponAnim = true;
    auto& hero = battle.HeroOf<ChampionCharacter>(row);
    auto east = battle.Dummy({6, 0, 0});
    // The call asks for yaw 0, but the target in the east wins and the hero ends at 90.
    hero.RotateTo(0, 0, 0);
    EXPECT_NEAR(YawOf(hero), 90, 0.01);

    hero.ApplyAnimationMoveDirection({0, 0, -1}); // to the right of somebody who faces east
    EXPECT_NEAR(hero.Animator()->Number("move_x"), 0.75, 0.001);
    EXPECT_NEAR(hero.Animator()->Number("move_y"), 0, 0.001);

    // West is nearer, at 3 against 6, yet the target must not change at once. After 1.1 s the hold
    // is over and the nearer one is taken. A target's death ends the hold early: no frame runs
    // between KillSelf and the last check.
    auto west = battle.Dummy({-3, 0, 0});
    EXPECT_EQ(east, hero.Target());
    battle.Run(1.1);
    EXPECT_EQ(west, hero.Target());
    west->KillSelf();
    EXPECT_EQ(east, hero.Target());
}

TEST(Dash, EndsByTheDistanceCountedAfterAWholeLastStep) {
    UnitRig battle;
    for (const auto& unit : {battle.Hero(UnitRig::plainHero), battle.Dummy({5, 0, 0})}) {
        // At speed 10 a frame of 0.1 s covers 1. After two frames 2 is still below 2.5, so the
        // dash goes on; the third step is taken whole and ends it.
        TestDash dash(2.5f);
        dash.parameter.DashLayerIndex = engine::Layers::Find("Dash");
        ASSERT_TRUE(unit->DashToDirection(dash.parameter));
        battle.Frame();
        battle.Frame();
        EXPECT_EQ(dash.stops, 0);
        EXPECT_TRUE(unit->Status().IgnoreDamage.GetValue());
        EXPECT_EQ(unit->GetObject().Layer(), engine::Layers::Find("Dash"));

        battle.Frame();
        EXPECT_EQ(dash.steps, 3);
        EXPECT_EQ(dash.stops, 1);
        // The counted distance is cut to 2.5 although the unit really stands at 3.
        EXPECT_EQ(dash.parameter.DashMetaData->DashedDistance, 2.5f);
        EXPECT_NEAR(unit->Position().z, 3, 0.001);
        EXPECT_FALSE(unit->Status().IgnoreDamage.GetValue());
        EXPECT_EQ(unit->GetObject().Layer(), engine::Layers::Find("Character"));
    }
}

TEST(Dash, EndsOnceAndTakesBackItsOwnVoteHoweverItIsCutShort) {
    // Declared outside the loop because its counters are read after all endings have run.
    TestDash knockBack(0);
    const std::function<void(AttackableUnit&)> endings[]{
        [](AttackableUnit& unit) { unit.StopDashing(); },
        [](AttackableUnit& unit) { unit.MoveDirection({0.1f, 0, 0}, true); },
        [](AttackableUnit& unit) { unit.RotateTo({0, 90, 0}, true); },
        [&](AttackableUnit& unit) { unit.DashToDirection(knockBack.parameter, true); },
        [](AttackableUnit& unit) { unit.KillSelf(); },
    };
    UnitRig battle;
    float x = 0;
    for (const auto& end : endings) {
        auto unit = battle.Dummy({x += 3, 0, 0});
        // With this vote in place, a dash that cleared the whole list, or forgot its own vote,
        // would leave a count other than 1.
        unit->Status().IgnoreDamage.AddModifier(true); // somebody else's
        TestDash dash(10);
        unit->DashToDirection(dash.parameter);
        battle.Frame();
        end(*unit);
        // The whole dash would take 1 s, so 1.5 s would reveal further steps if the ending had not
        // stopped it.
        battle.Run(1.5);
        EXPECT_EQ(dash.steps, 1);
        EXPECT_EQ(dash.stops, 1);
        EXPECT_EQ(unit->Status().IgnoreDamage.Modifiers().size(), 1u);
    }
    // A dash without length calls both hooks as it starts.
    EXPECT_EQ(std::tuple(knockBack.starts, knockBack.steps, knockBack.stops), std::tuple(1, 0, 1));
}

TEST(Dash, MayBeChainedFromItsEndHook) {
    UnitRig battle;
    auto monster = battle.Dummy({0, 0, 0});
    TestDash first(1), second(2);
    // This replaces the counting hook, so first.stops stays 0. One frame ends the first dash at z
    // 1 and two more take the second to 3; the fourth shows that nothing moves on.
    first.parameter.OnStopDashing = [&](auto&) { monster->DashToDirection(second.parameter); };
    monster->DashToDirection(first.parameter);
    for (int frame = 0; frame < 4; ++frame) battle.Frame();
    EXPECT_NEAR(monster->Position().z, 3, 0.001);
    EXPECT_EQ(second.stops, 1);
}

TEST(MonsterMovement, WalksAgainAfterADashAndWaitsASecondForARevivedHero) {
    UnitRig battle;
    auto monster = battle.Dummy({0, 0, 0});
    TestDash dash(1);
    monster->DashToDirection(dash.parameter);
    // Lets the dash finish at z 1, which puts the next goals straight along x.
    battle.Run(0.3);
    monster->MoveToPosition({4, 0, 1}, 5, false);
    battle.Run(1.5);
    EXPECT_NEAR(monster->Position().x, 4, 0.2);

    APIEventManager::Dispatcher().PostEvent(EventID::HeroRevived, battle.Hero(UnitRig::plainHero, {-5, 0, 0}));
    // The orders come 0, 0.6 and 1.2 s after the revival. The first two fall into the waiting
    // second and are dropped, not carried out later; the third is obeyed.
    for (float expected : {4.0f, 4.0f, 5.0f}) {
        monster->MoveToPosition({5, 0, 1}, 5, false);
        battle.Run(0.6);
        EXPECT_NEAR(monster->Position().x, expected, 0.2);
    }
}

TEST(MoveArrow, ShowsUnderTheLocalHeroWhileTheStickIsHeld) {
    UnitRig battle;
    auto& other = battle.HeroOf<ChampionCharacter>(UnitRig::Row("ChampionCharacter", CharacterType::Champion));
    engine::SceneObject& arrow = *battle.Hero(UnitRig::plainHero, {3, 0, 0})->GetObject().Find("MoveArrow");
    battle.Frame();
    // The event names no hero, so both champions' arrows could answer it. The stick's x becomes
    // the world's x.
    APIEventManager::Dispatcher().PostEvent(EventID::OnMovementInputHold, glm::vec2(1, 0));
    EXPECT_TRUE(arrow.IsActive());
    EXPECT_NEAR(arrow.GetTransform().Forward().x, 1, 0.001);
    EXPECT_FALSE(other.GetObject().Find("MoveArrow")->IsActive());
    APIEventManager::Dispatcher().PostEvent(EventID::OnMovementInputUp);
    EXPECT_FALSE(arrow.IsActive());
}
