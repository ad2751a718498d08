/*
 * Plays hero skills in a simulated battle and checks what can be seen from outside: health, buffs,
 * stats, projectiles, spell states and body parts. A test takes its hero from the fixture's
 * BattleRig, casts, lets a chosen number of seconds pass and then looks, so the sum of the Run
 * calls decides which phase of a skill is seen. CastAgain clears a cooldown to repeat a cast, and
 * Relabelled builds a spell from an altered copy of its row. A Heard recorder has to be made
 * before the events it is to count.
 */
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/BuffInfo.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/core/units/BufenoChampion.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/combat/skills/Skill.h"
#include "game/content/ContentManager.h"
#include "game/presentation/indicators/IndicatorConfig.h"
#include "tests/Heard.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

// Projectile and buff rows use numbers from the same range as the skills: 5802 is a spell here but
// a projectile in Projectiles(5802), and 5821 is both the boomerang and a buff.
constexpr int luna = 102001, timeField = 5801, clockBomb = 5802, moonBlink = 5803;
constexpr int ly = 103001, boomerang = 5821, lotusCoat = 5822, harvestSong = 5823;
constexpr int bufeno = 104001, furrow = 5841, mudBath = 5842, rush = 5843;
constexpr int buck = 105001, leap = 5862, knifeFan = 5863;

struct HiredHeroes : testing::Test {
    /// Outlasts every skill.
    BattleRig::Unit Dummy(glm::vec3 position) { return battle.Monster(501001, position, 30); }
    // Damage soaked up by the virtual health of an armour does not count as hurt, since real
    // health alone is compared.
    static bool IsHurt(const BattleRig::Unit& unit) { return Health(*unit) < MaxHealth(*unit); }
    static float Speed(const BattleRig::Unit& unit) { return unit->Stats().Total(BaseStatDefinitions::move_spd); }
    static bool Carries(const BattleRig::Unit& unit, int buffId) {
        const auto buff = unit->CharacterBuff()->GetBuffWithID(buffId);
        // A buff that is still listed but no longer active counts as not carried.
        return buff && buff->IsActive;
    }
    static bool Shows(const BattleRig::Unit& unit, const char* part) {
        return unit->BodyPartManager()->GetBodyPart(part)->IsActiveSelf();
    }
    // Selects by projectile row, whichever skill fired it. The pointers are borrowed, so the tests
    // here ask again after each Run instead of keeping them.
    std::vector<SpellProjectile*> Projectiles(int rowId) const {
        auto all = battle.All<SpellProjectile>();
        std::erase_if(all, [&](const SpellProjectile* one) { return one->Data.ProjectileID != rowId; });
        return all;
    }
    void CastAgain(const BattleRig::Unit& hero, int spellId, glm::vec3 direction = {0, 0, 1}) {
        battle.SpellOf(*hero, spellId)->SetCurrentCooldown(0);
        // Gives the spell time to notice that its cooldown is over before it is cast. These 0.04
        // seconds count towards the timing of the test.
        battle.Run(0.04);
        battle.Cast(*hero, spellId, direction);
    }
    /// The hero's skill made anew, with one label changed.
    static std::shared_ptr<Spell> Relabelled(const BattleRig::Unit& hero, int spellId, const std::string& label,
                                             const std::string& value) {
        // A copy, so the shared content row stays as it is for the other tests. The label must
        // already be in the row, because its value is replaced and never added.
        SpellData row = *ContentManager::Instance()->GetSpellData(spellId);
        std::ranges::find(row.AdditionalDatas, label, &AdditionalKeyValue::label)->value = value;
        return SpellCreator::CreateSpell(hero.Get(), &row);
    }

    // GoogleTest builds a new fixture for each test, so no unit, cooldown or projectile carries
    // over to the next.
    BattleRig battle;
};

} // namespace

// ---- Luna

TEST_F(HiredHeroes, OnlyTheLatestTimeFieldSlowsAndHurts) {
    auto hero = battle.Hero(luna);
    // One dummy along each of the two cast directions, so that each field has a witness of its
    // own.
    auto first = Dummy({0, 0, 7}), second = Dummy({7, 0, 0});
    const float speed = Speed(first);
    battle.Cast(*hero, timeField, {0, 0, 1});
    battle.Run(2);
    EXPECT_NEAR(Speed(first), 0.3 * speed, 0.01);
    EXPECT_TRUE(IsHurt(first));

    CastAgain(hero, timeField, {1, 0, 0});
    battle.Run(1.8);
    // Both projectiles still exist, so the next check shows that the older field has stopped
    // acting, not that it has vanished.
    EXPECT_EQ(Projectiles(5802).size(), 2);
    // Compared exactly, because the slow must be taken off in full.
    EXPECT_EQ(Speed(first), speed);
    EXPECT_LT(Speed(second), speed);
}

TEST_F(HiredHeroes, LunasOwnFieldGrantsHerOnlyWhatIsMeantForTheCaster) {
    auto hero = battle.Hero(luna);
    // This is the spell's own data, edited in place, so it has to happen before the cast.
    SpellData& row = battle.SpellOf(*hero, timeField)->SpellData;
    row.TargetFilterFlags = TargetFilter::AffectTeammate;
    row.ActionFlags = SpellActionFlag::Damage | SpellActionFlag::Buff;
    row.SpellPhysicDamageBonus = 100;
    // Rows 58012 and 10111 are looked up below as buffs 5801 and 1011. She must receive the second
    // but neither the first nor the 100 bonus damage.
    row.HitBuffIds = {58012, 10111};
    // An aim 0.3 long lays the field close enough to cover her; a full one would put it out in
    // front.
    battle.Cast(*hero, timeField, {0, 0, 0.3});
    battle.Run(1.5);
    EXPECT_TRUE(Carries(hero, 1011));
    EXPECT_FALSE(Carries(hero, 5801));
    EXPECT_FALSE(IsHurt(hero));
}

TEST_F(HiredHeroes, TheClockLeavesHerHandAndHuntsTheNearestUnit) {
    auto hero = battle.Hero(luna);
    // Seen from {0, 0, 7}, about where the clock goes when it finds nobody, hunted is 3.5 away and
    // inTheWay is 5. The second stands on the flight path, so it also shows that the clock passes
    // over units.
    auto inTheWay = Dummy({0, 0, 2}), hunted = Dummy({3.5, 0, 7});
    battle.Cast(*hero, clockBomb);
    EXPECT_TRUE(Shows(hero, "Sword"));
    battle.Run(0.6);
    // The body part stands for the clock while it is in her hand, and has to vanish once the
    // projectile takes over, or two clocks would be seen.
    EXPECT_FALSE(Shows(hero, "Sword"));
    ASSERT_EQ(Projectiles(5803).size(), 1);
    EXPECT_GT(Projectiles(5803)[0]->GetTransform().Scale().x, 1.5);

    battle.Run(1.8);
    EXPECT_FALSE(IsHurt(inTheWay));
    EXPECT_GT(MaxHealth(*hunted) - Health(*hunted), 150);
    EXPECT_TRUE(Carries(hunted, 5803));
}

TEST_F(HiredHeroes, AClockThatFindsNobodyGoesOffNearby) {
    battle.Cast(*battle.Hero(luna), clockBomb);
    battle.Run(2.8);
    ASSERT_EQ(Projectiles(5806).size(), 1);
    const glm::vec3 place = Projectiles(5806)[0]->Position();
    // The clock may wander before it goes off, so the test asks for no more than a square of 4.5
    // metres each way around {0, 0, 7}.
    EXPECT_NEAR(place.x, 0, 4.5);
    EXPECT_NEAR(place.z, 7, 4.5);
}

TEST_F(HiredHeroes, TheBlinkIsSafeAndEndsBeforeAWall) {
    auto hero = battle.Hero(luna);
    // The near face lies at 5.5 - 2 / 2 = 4.5, so the expected stop at 4.1 leaves 0.4 metres
    // between her and the wall.
    battle.Wall({0, 0, 5.5}, {3, 2, 2});
    battle.Cast(*hero, moonBlink);
    battle.Hit(*hero, 100);
    EXPECT_FALSE(IsHurt(hero));
    battle.Run(0.4);
    EXPECT_NEAR(hero->Position().z, 4.1, 0.2);
    // The same hit as during the blink; that it hurts now proves that the first was held off by
    // the blink and not by a lack of force.
    battle.Hit(*hero, 100);
    EXPECT_TRUE(IsHurt(hero));
}

// ---- Ly

TEST_F(HiredHeroes, TheBoomerangHitsBothWaysAndLocksAllUntilItIsBack) {
    auto hero = battle.Hero(ly);
    auto dummy = Dummy({0, 0, 3});
    Heard<DamageInfo> hits(EventID::TakeDamageEvent);
    auto spell = battle.Cast(*hero, boomerang);
    battle.Run(0.85); // caught 0.18 + 0.5 + 0.4 × 0.6 seconds after the cast
    // The state stays Unknown while the blade is out. The catch falls at 0.18 + 0.5 + 0.24 = 0.92
    // seconds, so this look at 0.85 comes before it and the next one, at 1.05, after it.
    EXPECT_EQ(spell->State, SpellState::Unknown);
    EXPECT_FALSE(hero->CanCast(hero->NormalAttackSpell.get()));
    EXPECT_FALSE(Shows(hero, "WeaponHolder_R"));

    battle.Run(0.2);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_TRUE(hero->CanCast(hero->NormalAttackSpell.get()));
    EXPECT_TRUE(Shows(hero, "WeaponHolder_R"));
    // One hit on the way out and one on the way back.
    EXPECT_EQ(hits.all.size(), 2);
}

TEST_F(HiredHeroes, ABladeThatDoesNotComeBackCoolsDownWithTheCast) {
    auto hero = battle.Hero(ly);
    SpellData row = *ContentManager::Instance()->GetSpellData(boomerang);
    // The row that the knife fan throws. It never returns to the hand, so there is no catch to
    // wait for and the cooldown must have begun by 0.4 seconds, well before the 0.92 of the
    // boomerang.
    row.ProjectileDataID = 5861;
    hero->AddSpell(SpellCreator::CreateSpell(hero.Get(), &row), true);
    auto spell = battle.Cast(*hero, boomerang);
    battle.Run(0.4);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
}

TEST_F(HiredHeroes, WhatIsLeftOfTheArmourGoesAfterThreeSeconds) {
    auto hero = battle.Hero(ly);
    auto spell = battle.Cast(*hero, lotusCoat);
    battle.Run(1);
    battle.Hit(*hero, 200);
    // The armour is worth half her maximum health, and the hit is taken from it before her real
    // health.
    EXPECT_EQ(hero->Stats().CurrentHpVirtual, MaxHealth(*hero) / 2 - 200);
    EXPECT_EQ(spell->State, SpellState::Unknown);
    // Brings the time to 3.2 seconds, just past the life of the armour. What is left of it must go
    // without touching her real health.
    battle.Run(2.2);
    EXPECT_EQ(hero->Stats().CurrentHpVirtual, 0);
    EXPECT_FALSE(IsHurt(hero));
    EXPECT_EQ(spell->State, SpellState::Cooldown);
}

TEST_F(HiredHeroes, AnArmourBrokenAtOnceFreesHerAndItsTimerSparesTheNext) {
    auto hero = battle.Hero(ly);
    auto spell = battle.SpellOf(*hero, lotusCoat);
    // Makes the cast lock her movement, so that the check of CanMove below has a lock to see
    // released.
    spell->SpellData.CastCancelMovement = true;
    battle.Cast(*hero, lotusCoat);
    battle.Run(0.16);
    // Exactly the worth of the armour, so it breaks with nothing left over.
    battle.Hit(*hero, MaxHealth(*hero) / 2);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_TRUE(hero->CanMove());

    battle.Run(1);
    CastAgain(hero, lotusCoat);
    // The second armour goes up about 0.16 + 1 + 0.04 = 1.2 seconds after the first cast. The
    // check therefore falls at 3.8 seconds for the first timer, which has run out, and at 2.6 for
    // the second, which has not.
    battle.Run(2.6);
    EXPECT_EQ(hero->Stats().CurrentHpVirtual, MaxHealth(*hero) / 2);
}

TEST_F(HiredHeroes, AnArmourRaisedOverAnotherLeavesNothingOfEither) {
    auto hero = battle.Hero(ly);
    auto spell = battle.Cast(*hero, lotusCoat);
    battle.Run(1);
    spell->Interrupt();
    CastAgain(hero, lotusCoat);
    battle.Run(3.5);
    // Both armours have had their time, so exactly 0 means that no share of the interrupted one
    // stayed behind.
    EXPECT_EQ(hero->Stats().CurrentHpVirtual, 0);
    EXPECT_FALSE(IsHurt(hero));
}

TEST_F(HiredHeroes, TheSongAddsACrescentToEveryAttackUntilItsBuffEnds) {
    auto hero = battle.Hero(ly);
    battle.Equip(*hero, 201007);
    // Too far for the weapon itself, as the failed attack at the end confirms, so a loss of health
    // here comes from the crescent.
    auto outOfReach = Dummy({0, 0, 5});
    const auto attack = [&] {
        const float before = Health(*outOfReach);
        hero->Cast(*hero->NormalAttackSpell, nullptr, {0, 0, 1});
        battle.Run(0.8);
        return Health(*outOfReach) < before;
    };
    auto spell = battle.Cast(*hero, harvestSong);
    battle.Run(0.6);
    EXPECT_TRUE(attack());

    // The skill waits for its buff and not for a timer of its own: ending the buff by hand must
    // start the cooldown.
    hero->EndBuff(5821);
    battle.Run(0.1);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_FALSE(attack());
}

TEST_F(HiredHeroes, DeathsLengthenTheSongUpToItsCap) {
    auto hero = battle.Hero(ly);
    battle.Cast(*hero, harvestSong);
    battle.Run(0.6);
    const auto song = hero->CharacterBuff()->GetBuffWithID(5821);
    EXPECT_EQ(song->Duration, 6); // the first cast has a second more
    // Each death adds a second, as the encore below shows. Fifteen would bring 6 to 21, so 18 is
    // the cap at work.
    for (int i = 0; i < 15; ++i) Dummy({5, 0, 5})->KillSelf();
    EXPECT_EQ(song->Duration, 18);

    hero->CharacterBuff()->ClearAllBuffs();
    // Lets the skill see that its buff has gone and start its cooldown, which CastAgain then
    // clears.
    battle.Run(0.1);
    CastAgain(hero, harvestSong);
    battle.Run(0.6);
    const auto encore = hero->CharacterBuff()->GetBuffWithID(5821);
    EXPECT_EQ(encore->Duration, 5);
    Dummy({5, 0, 5})->KillSelf();
    EXPECT_EQ(encore->Duration, 6);
}

// ---- Bufeno

TEST_F(HiredHeroes, TheFurrowFollowsTheHeldAimAlsoWhenTheChannelRunsOut) {
    auto hero = battle.Hero(bufeno);
    auto ahead = Dummy({0, 0, 4}), aside = Dummy({4, 0, 0});
    auto spell = battle.Cast(*hero, furrow, {0, 0, 1});
    battle.Run(0.5);
    // Turns the aim from north to east in mid-channel. Nothing releases the skill afterwards, so
    // the channel ends by itself and must use the latest aim, not the one it was cast with.
    hero->HoldCastingSpell(*spell, nullptr, {1, 0, 0});
    EXPECT_TRUE(dynamic_cast<BufenoChampion&>(*hero).IsInSkill1Action());
    battle.Run(2.1);
    EXPECT_FALSE(IsHurt(ahead));
    EXPECT_TRUE(IsHurt(aside));
    EXPECT_TRUE(aside->IsStunned());
    EXPECT_FALSE(dynamic_cast<BufenoChampion&>(*hero).IsInSkill1Action());
}

TEST_F(HiredHeroes, TheMudBathSlowsOthersAndHealsHim) {
    auto hero = battle.Hero(bufeno);
    auto dummy = Dummy({2, 0, 0});
    Heard<BuffDurationParam> rings(EventID::OnBuffDuration);
    // Makes room for the heal. The loss has to be greater than the 12% he gets back, or the value
    // expected below would lie above his maximum.
    battle.Hit(*hero, 800);
    battle.Cast(*hero, mudBath);
    battle.Run(1);
    EXPECT_TRUE(Carries(dummy, 5842));
    ASSERT_EQ(rings.all.size(), 1);
    EXPECT_EQ(rings.all[0].duration, 5);
    battle.Run(4.6);
    // Maximum health less the 800 lost, plus 12% of the maximum healed. The look comes at 5.6
    // seconds, after the bath's 5 have passed.
    EXPECT_NEAR(Health(*hero), 1.12 * MaxHealth(*hero) - 800, 50);
}

TEST_F(HiredHeroes, TheRushIsAsLongAsItsRampAndHitsEverybodyOnce) {
    auto hero = battle.Hero(bufeno);
    // Fixes the base speed so that the length can be worked out: 7.5 metres are 1.5 times 5.
    hero->Stats().GetBaseStat(BaseStatDefinitions::move_spd)->SetBaseValue(5);
    Dummy({0, 0, 2});
    // Slightly off the path but still within the width of the rush. The battle keeps both
    // monsters, although their handles are dropped here.
    Dummy({0.4, 0, 5});
    Heard<DamageInfo> hits(EventID::TakeDamageEvent);
    auto spell = battle.Cast(*hero, rush);
    battle.Run(0.9);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_NEAR(hero->Position().z, 7.5, 0.45);
    EXPECT_EQ(hits.all.size(), 2);
}

TEST_F(HiredHeroes, TheRushHitsAgainOnlyWhomItHasLeftAndThreeTimesAtMost) {
    auto hero = battle.Hero(bufeno);
    auto dummy = Dummy({0, 0, 3});
    auto spell = battle.SpellOf(*hero, rush);
    spell->SpellData.AllowDashHitSameTarget = true;
    // Wide enough to keep the dummy in reach while he rushes away from it, so that it leaves only
    // when the test says so.
    spell->SpellData.AoeCircleRadius = 10;
    Heard<DamageInfo> hits(EventID::TakeDamageEvent);
    battle.Cast(*hero, rush, {1, 0, 0});
    battle.Run(0.24);
    EXPECT_EQ(hits.all.size(), 1);
    for (int i = 0; i < 5; ++i) {
        // Reports the dummy as having left, which makes it a target again. Five exits after the
        // first hit would allow six hits in all; the limit stops them at three.
        dynamic_cast<BufenoChampion::RushSkill&>(*spell).OnExitCollider(*dummy);
        battle.Run(0.04);
    }
    EXPECT_EQ(hits.all.size(), 3);
}

TEST_F(HiredHeroes, AWallEndsTheRushAndItsBuff) {
    auto hero = battle.Hero(bufeno);
    // The near face lies at 2.5 - 1 / 2 = 2, which is why he has to stop short of 2.
    battle.Wall({0, 0, 2.5}, {4, 2, 1});
    Heard<BuffDurationParam> rings(EventID::OnBuffDuration);
    auto spell = battle.Cast(*hero, rush);
    battle.Run(0.2);
    EXPECT_TRUE(Carries(hero, 5843));
    battle.Run(0.3);
    EXPECT_FALSE(Carries(hero, 5843));
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_LT(hero->Position().z, 2);
    // The last event must switch the duration ring off, or it would go on showing a buff that has
    // ended early.
    EXPECT_FALSE(rings.all.back().isActive);
}

TEST_F(HiredHeroes, ARushThatCannotGatherSpeedIsRefused) {
    auto hero = battle.Hero(bufeno);
    // The row is refused when the spell is made, so a bad one never gets as far as a cast.
    EXPECT_THROW(Relabelled(hero, rush, "max_speed_scale", "1000"), std::invalid_argument);
    EXPECT_THROW(Relabelled(hero, rush, "dash_duration", "0"), std::invalid_argument);
}

// ---- Buck

TEST_F(HiredHeroes, ALongerLeapIsHigherAndNothingStunsItInTheAir) {
    auto hero = battle.Hero(buck);
    const auto lift = [&] { return hero->GraphicHolder().GetTransform().LocalPosition().y; };
    for (const auto [length, peak] : {std::pair{6.0f, 1.6f}, {3.0f, 1.1f}}) {
        const float start = hero->Position().z;
        auto dummy = Dummy({1.5, 0, start + length});
        // The distance grows with the square of the aim's length: an aim of 1 leaps 6 metres, and
        // one of about 0.71 leaps 6 × 0.5 = 3.
        CastAgain(hero, leap, {0, 0, std::sqrt(length / 6)});
        battle.Run(0.06);
        // Sent while he is already in the air. A stun that took hold would show in the height, the
        // landing place or the damage checked below.
        battle.Buff(*hero, 1001, dummy.Get());
        float highest = 0;
        // Samples the height every 0.02 seconds for 0.6 seconds, long enough to catch the peak and
        // the landing.
        for (int frame = 0; frame < 30; ++frame) {
            battle.Run(0.02);
            highest = std::max(highest, lift());
        }
        EXPECT_NEAR(highest, peak, 0.05);
        EXPECT_EQ(lift(), 0);
        EXPECT_NEAR(hero->Position().z - start, length, 0.3);
        EXPECT_TRUE(IsHurt(dummy));
    }
}

TEST_F(HiredHeroes, TheFansAimMarkHasAnArrowForEachKnife) {
    auto spell = battle.Cast(*battle.Hero(buck), knifeFan);
    battle.Run(0.36);
    const auto mark = std::dynamic_pointer_cast<BuckSkill3IndicatorConfig>(spell->GetSpellIndicatorConfig());
    ASSERT_TRUE(mark);
    // Compared with the knives in the air, so the look must come after the throw and before the
    // first knife is gone.
    EXPECT_EQ(mark->NumberOfKnives, Projectiles(5861).size());
}
