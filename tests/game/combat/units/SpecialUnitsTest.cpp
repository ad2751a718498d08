/*
 * Checks units whose classes bend the common rules for casting, turning, dashing and dying. The
 * tests put the special body on the plain hero's row through UnitRig::Row, so health, speed and
 * spells are known and a difference comes from the class. They then drive the unit by casts, hits,
 * dashes or deaths and look at its state, partly at once and partly after a measured time.
 */
#include "engine/core/Rotation.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AuthurHero.h"
#include "game/combat/core/units/BufenoChampion.h"
#include "game/combat/core/units/SpecialMonsters.h"
#include "tests/game/combat/units/UnitRig.h"

using namespace game;

TEST(AuthurHero, ChargesOnPressAndIsTurnedOnlyByTheHeldAim) {
    UnitRig battle;
    auto& hero = battle.HeroOf<AuthurHero>(UnitRig::Row("AuthurHero", CharacterType::Champion));
    Spell& skill = *hero.GetSpellByID(UnitRig::plainSkill);
    // Giving the plain skill this ID makes the hero treat it as his charged one, with timings the
    // rig knows.
    skill.SpellData.SpellID = AuthurHero::chargedSkillID;

    // Hold and Up without a Down before them must not start the cast. Down alone does, and it also
    // clears the IsUp that the release left set.
    hero.Cast(skill, nullptr, {0, 0, 1}, CastType::Hold);
    hero.Cast(skill, nullptr, {0, 0, 1}, CastType::Up);
    EXPECT_EQ(skill.State, SpellState::Ready);
    EXPECT_TRUE(hero.IsUp);
    hero.Cast(skill, nullptr, {0, 0, 1}, CastType::Down);
    EXPECT_EQ(skill.State, SpellState::Casting);
    EXPECT_FALSE(hero.IsUp);

    hero.IsInSkill1 = true;
    hero.HoldCastingSpell(skill, nullptr, {1, 0, 0});
    // Even a forced turn is ignored during the skill, so he keeps facing +x, where the held aim
    // pointed.
    hero.RotateTo({0, 180, 0}, true);
    EXPECT_NEAR(hero.FaceDirection().x, 1, 0.001);
}

TEST(AuthurHero, KnowsWhetherThePlayerGaveHimTheCane) {
    for (int weapon : {AuthurHero::caneWeaponID, 201001}) {
        UnitRig battle;
        auto& hero = battle.HeroOf<AuthurHero>(UnitRig::Row("AuthurHero", CharacterType::Champion));
        // The weapon is chosen after the hero exists, so the answer can't be settled when he is
        // created.
        UnitRig::SelectHeroWearing(weapon);
        EXPECT_EQ(hero.IsUseCaneWeapon(), weapon == AuthurHero::caneWeaponID);
    }
}

TEST(BufenoChampion, OnlyHisRushEndsAtAWall) {
    // Counts the walls that the hero reports to his third skill.
    struct Rush : engine::Watched, BufenoChampion::RushSkill {
        int walls = 0;
        void OnHitObstacle() override { ++walls; }
        void OnExitCollider(InGameObject&) override {}
    };
    for (bool isRush : {true, false}) {
        UnitRig battle;
        auto& hero = battle.HeroOf<BufenoChampion>(UnitRig::Row("BufenoChampion", CharacterType::Champion));
        battle.Wall({0, 0, 2});
        Rush rush;
        hero.SetSkill3(&rush);
        hero.SetIsInSkill3Action(isRush);
        // A dash of 10 at speed 10 takes 1 s. After 0.5 s it can't have ended by its length, so a
        // stop must come from the wall at z 2.
        TestDash dash(10);
        hero.DashToDirection(dash.parameter);
        battle.Run(0.5);
        EXPECT_EQ(rush.walls, isRush ? 1 : 0);
        EXPECT_EQ(dash.stops, isRush ? 1 : 0);
    }
}

TEST(DragonFruitPhase1, IsUnseenAndDiesWithTheLastOtherMonster) {
    UnitRig battle;
    auto unseen = battle.Dummy({0, 0, 0}, UnitRig::Row("DragonFruitPhase1"));
    auto first = battle.Dummy({3, 0, 0});
    auto second = battle.Dummy({6, 0, 0});
    // Appear would be the moment to show the model, and it must stay hidden even then.
    unseen->Appear({}, {});
    EXPECT_FALSE(unseen->CurrentModel()->IsActive());
    first->KillSelf();
    EXPECT_FALSE(unseen->IsDead());
    // No frame runs before the check: the death follows within this call.
    second->KillSelf();
    EXPECT_TRUE(unseen->IsDead());
}

TEST(MonsterCactus4Elite, AnswersALethalHitWithItsBlowAndDiesAfterIt) {
    UnitRig battle;
    auto& cactus = dynamic_cast<MonsterCactus4Elite&>(*battle.Dummy({0, 0, 0}, UnitRig::Row("MonsterCactus4Elite")));
    // The blow uses the spell that can't be cancelled and works while stunned, so further hits
    // don't break it off.
    cactus.blowSkillId = UnitRig::stubbornSkill;
    auto attack = battle.Cast(cactus, UnitRig::plainSkill);
    // 500 is far above the 100 HP. The hit breaks off the running attack, which goes to its
    // cooldown, and doesn't kill.
    battle.Hit(cactus, 500);
    EXPECT_EQ(attack->State, SpellState::Cooldown);
    battle.Run(0.6);
    battle.Hit(cactus, 500);
    EXPECT_EQ(cactus.CurrentSpell, cactus.GetSpellByID(UnitRig::stubbornSkill));
    EXPECT_FALSE(cactus.IsDead());

    // Once the blow counts as done, nothing holds death back any more.
    cactus.IsBlown = true;
    cactus.KillSelf();
    EXPECT_TRUE(cactus.IsDead());
}

TEST(MonsterPumme, MovesOnlyByForce) {
    UnitRig battle;
    auto rooted = battle.Dummy({0, 0, 0}, UnitRig::Row("MonsterPumme"));
    TestDash dash(1);
    EXPECT_FALSE(rooted->DashToDirection(dash.parameter));
    EXPECT_TRUE(rooted->DashToDirection(dash.parameter, true));
    // Ends the dash while the counters its hooks write to still exist: locals are destroyed in
    // reverse order, so the TestDash goes before the battle.
    rooted->StopDashing();
}

TEST(PineTreeBoss, TakesAllButTheHeroAndOtherBossesWithIt) {
    UnitRig battle;
    auto hero = battle.Hero(UnitRig::plainHero);
    auto tree = battle.Dummy({3, 0, 0}, UnitRig::Row("PineTreeBoss", CharacterType::BossMonster));
    // An ordinary body with the boss type shows that the type spares it, not a class of its own.
    auto boss = battle.Dummy({6, 0, 0}, UnitRig::Row("AttackableUnit", CharacterType::BossMonster));
    auto minion = battle.Dummy({9, 0, 0});
    tree->KillSelf();
    // The others die with a delay: not yet after 0.7 s, but by 0.8 s.
    battle.Run(0.7);
    EXPECT_FALSE(minion->IsDead());
    battle.Run(0.1);
    EXPECT_TRUE(minion->IsDead() && minion->IsForcedDie);
    EXPECT_FALSE(hero->IsDead() || boss->IsDead());
}
