/*
 * Boss skills are driven frame by frame on a test rig, and their effect is read from positions,
 * health and spell states. One test lets bosses pick their own skills in an enclosed arena, while
 * the others cast a skill by its id and then interrupt it, kill the boss or shift units in
 * mid-skill. Bosses that share a test with one hero are removed between rounds, so that only one
 * acts at a time.
 */
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/skills/tumblehorn/TumbleHornSkills.h"
#include "tests/game/world/MapRig.h"

#include <gtest/gtest.h>
#include <set>

using namespace engine;
using namespace game;

namespace {

struct ChargingBosses : MapRig, testing::Test {
    using MapRig::Run;

    static constexpr int trauMit = 505010, kienVuong = 505011, bauLeo = 505012;
    static constexpr int arena = 5101; // 17 by 17

    // Undying keeps the hero available through long fights, and an evade rate of zero keeps chance
    // out of the health checks.
    Unit ToughHero(glm::vec3 position) {
        Unit hero = Hero(position);
        hero->IsUndying = true;
        hero->Stats().GetBaseStat(BaseStatDefinitions::evade_rate)->SetBaseValue(0);
        return hero;
    }
};

} // namespace

TEST_F(ChargingBosses, UseAllTheirSkillsAndStayInTheArena) {
    Build(arena);
    Unit hero = ToughHero({4, 0, 4});
    for (int id : {trauMit, kienVuong, bauLeo}) {
        SCOPED_TRACE(id);
        Unit boss = ThinkingMonster(id, {8.5f, 0, 12});
        std::set<int> used;
        for (int frame = 0; frame < 3000; ++frame) {
            // At 0.03 s a frame the boss has 9 s at full health, 18 s at 55% and 63 s at 30%, so
            // skills tied to a health phase get their turn. Setting it each frame also undoes any
            // change since the last.
            boss->Stats().SetCurrentPercentHP(frame < 300 ? 1 : frame < 900 ? 0.55f : 0.3f);
            // The hero jumps between a corner and a far spot every 200 frames, or 6 s, which gives
            // the boss both near and distant targets.
            if (frame % 200 == 0) hero->SetPosition(frame % 400 == 0 ? glm::vec3(1, 0, 1) : glm::vec3(12, 0, 9));
            Run(0.03, 0.03);
            if (boss->CurrentSpell) used.insert(boss->CurrentSpell->SpellData.SpellID);
            const glm::vec3 place = boss->Position();
            ASSERT_TRUE(std::min(place.x, place.z) > 0 && std::max(place.x, place.z) < 17) << frame;
        }
        for (const auto& spell : boss->GetActiveSlotSpells()) {
            EXPECT_TRUE(used.contains(spell->SpellData.SpellID)) << spell->SpellData.Name;
        }
        Objects().RemoveObject(boss.Get(), true);
    }
}

TEST_F(ChargingBosses, TheThirdWallEndsThePloughAndUnitsNeverDo) {
    Build(arena);
    // The hero stands four units ahead in the line of the charge, so a turn caused by hitting a
    // unit would push the count past three.
    Unit hero = ToughHero({8.5f, 0, 8}), boss = Monster(trauMit, {});
    for (int charges = 0; charges < 2; ++charges) {
        boss->SetPosition({8.5f, 0, 12});
        SpellOf(*boss, 5102)->SetCurrentCooldown(0);
        Run(0.02);
        const auto charge = std::dynamic_pointer_cast<MinotaurP2Skill2>(Cast(*boss, 5102, {0, 0, -1}, hero.Get()));
        int turns = 0;
        for (int frame = 0; frame < 380 && !charge->IsFinishSpell(); ++frame) {
            const glm::vec3 facing = boss->FaceDirection();
            // The test itself carries the boss forward, 0.2 units per 0.02 s frame, and leaves
            // only the turning to the skill.
            boss->SetPosition(boss->Position() + facing * 0.2f);
            Run(0.02);
            // A dot product below 0.99 means a turn of more than about 8 degrees within one frame,
            // so small drift isn't counted.
            if (glm::dot(facing, boss->FaceDirection()) < 0.99f) ++turns;
        }
        EXPECT_EQ(turns, 3);
        EXPECT_LT(Health(*hero), MaxHealth(*hero));
        EXPECT_EQ(charge->State, SpellState::Cooldown);
        EXPECT_TRUE(All<SpellProjectile>().empty());
    }
}

TEST_F(ChargingBosses, AnInterruptedChargeOrGrabReportsItsEnd) {
    Unit hero = ToughHero({0, 0, 3}), boss = Monster(kienVuong, {});
    const auto charge = std::dynamic_pointer_cast<TumbleHornSkill1>(Cast(*boss, 5111));
    EXPECT_FALSE(charge->CanMove());
    charge->Interrupt();
    EXPECT_TRUE(charge->IsFinishSpell());

    const auto grab = std::dynamic_pointer_cast<TumbleHornSkill2>(Cast(*boss, 5112, {0, 0, 1}, hero.Get()));
    Run(2);
    EXPECT_LT(glm::distance(boss->Position(), hero->Position()), 0.5f);
    // Both halves must be false: the grab is still running and the boss is untargetable while it
    // holds on.
    EXPECT_FALSE(grab->IsFinishSpell() || boss->CanTarget);
    grab->Interrupt();
    EXPECT_TRUE(grab->IsFinishSpell() && boss->CanTarget);
}

TEST_F(ChargingBosses, AnInterruptSkipsThePulsesThatAreStillDue) {
    Unit hero = ToughHero({0, 0, 2}), boss = Monster(trauMit, {});
    const auto spell = Cast(*boss, 5103);
    Run(spell->SpellData.AnimationCastPoint + 0.1);
    // The first pulse serves as the unit of damage, so the final ratio of 2 means one more pulse
    // before the interrupt and none after it.
    const float blow = MaxHealth(*hero) - Health(*hero);
    Run(0.5);
    spell->Interrupt();
    Run(1);
    EXPECT_NEAR((MaxHealth(*hero) - Health(*hero)) / blow, 2, 0.1);
}

TEST_F(ChargingBosses, TheBeetlesLastShotsHurt) {
    Unit hero = ToughHero({0, 0, 3}), boss = Monster(kienVuong, {});
    FaceLocalPlayer(*boss);
    boss->KillSelf();
    Run(1.5);
    EXPECT_LT(Health(*hero), MaxHealth(*hero));
}

TEST_F(ChargingBosses, TheSlamReachesAsFarAsTheNearestEnemy) {
    // The ally is about 2.7 units from the boss, nearer than the hero ever gets, so a reach
    // measured to any unit would come out too short.
    Unit hero = ToughHero({}), boss = Monster(bauLeo, {0, 0, -9}), ally = Monster(idleBoss, {2.5f, 0, -8});
    const auto slam = SpellOf(*boss, 5123);
    // The expected reach is one unit less than the hero's distance: at 5 units the hero stands at
    // z = -4 and the offset must be 4.
    for (auto [distance, reach] : {std::pair{3.0f, 2.0f}, {5.0f, 4.0f}, {7.0f, 6.0f}}) {
        hero->SetPosition({0, 0, distance - 9});
        slam->SetCurrentCooldown(0);
        Run(0.1);
        const float health = Health(*hero);
        Cast(*boss, 5123);
        EXPECT_EQ(slam->SpellData.AoeOffset.z, reach);
        Run(2);
        EXPECT_LT(Health(*hero), health);
    }
}

TEST_F(ChargingBosses, TheLungeHoldsItsVictimUntilItLandsOrIsInterrupted) {
    Unit hero = ToughHero({0, 0, 6});
    // The interrupted round has to come first: the hero isn't healed in between, and that round
    // expects full health.
    for (bool isInterrupted : {true, false}) {
        Unit boss = Monster(bauLeo, {});
        const auto lunge = Cast(*boss, 5122);
        for (int frame = 0; frame < 100 && hero->CanMove(); ++frame) Run(0.02);
        ASSERT_FALSE(hero->CanMove());
        if (isInterrupted) lunge->Interrupt();
        Run(0.4);
        EXPECT_TRUE(hero->CanMove());
        EXPECT_EQ(Health(*hero) == MaxHealth(*hero), isInterrupted);
        Objects().RemoveObject(boss.Get(), true);
    }
}

TEST_F(ChargingBosses, NobodyLungesOutOfTheLevel) {
    Build(arena);
    Unit hero = ToughHero({2, 0, 2}), boss = Monster(bauLeo, {12, 0, 8});
    Cast(*boss, 5122, {1, 0, 0}, hero.Get());
    for (int frame = 0; frame < 200; ++frame) {
        for (const auto& tendril : All<SpellProjectile>()) { // has got past the wall
            // A tendril is put at x = 18, beyond the arena's edge at 17, and the hero at 20, so a
            // lunge that trusted either position would carry the boss outside.
            if (tendril->Position().x < 18) tendril->SetPosition({18, 0.8f, 8});
        }
        hero->SetPosition({20, 0, 8});
        Run(0.02);
    }
    EXPECT_LT(boss->Position().x, 17);
}
