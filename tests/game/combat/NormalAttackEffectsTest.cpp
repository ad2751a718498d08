/*
 * Fires real attacks at rows of dummies and measures what hit effects add to them. `Empower`
 * grants the hero a buff with one effect, `Attack` swings or shoots and waits for the landing, and
 * `Shares` adds up each dummy's damage as a multiple of one normal attack. Expected values thus
 * read as 1 for a plain hit and 0.5 for half of one, whatever the weapon deals. The sums run over
 * `hits`, so a test with two phases has to clear it in between.
 */
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/combat/scripts/effects/ChainLightning.h"
#include "game/combat/scripts/effects/LySkill3SpellScript.h"
#include "game/combat/scripts/effects/Ricochet.h"
#include "tests/game/combat/BuffRig.h"

using namespace engine;
using namespace game;

namespace {

struct NormalAttacks : BuffRig {
    /// Dummies that stand one behind the other, across the hero's line of fire. Only the first one is in that line.
    std::vector<AttackableUnit*> Queue(int count, glm::vec3 first = {2, 0, 3.2f}) {
        std::vector<AttackableUnit*> queue;
        // Neighbours are 2.5 apart. An effect with a range of 3 reaches the next dummy but not the
        // one after it, which lies 5 away.
        for (int i = 0; i < count; ++i) queue.push_back(&Dummy(first + glm::vec3(2.5f * static_cast<float>(i), 0, 0)));
        return queue;
    }
    /// All damage that each has taken, in hits of that attack.
    std::vector<float> Shares(const std::vector<AttackableUnit*>& units, const AttackableUnit& hero) {
        std::vector<float> shares;
        for (AttackableUnit* unit : units) {
            float sum = 0;
            for (float damage : DamageTo(*unit)) sum += damage;
            // Divides by the spell's damage at the time of the call, so a bonus still active on
            // the spell would shrink the shares. Rounding to hundredths allows an exact
            // comparison.
            shares.push_back(std::round(sum / hero.NormalAttackSpell->GetSpellTotalDamage() * 100) / 100);
        }
        return shares;
    }
    void Empower(AttackableUnit& hero, BuffEventType trigger, BuffEffectData effect) {
        Grant(Define({.TriggerType = trigger}, {std::move(effect)}), &hero, hero);
    }
    // Ranges and shares are written in thousandths here: "3000" is a range of 3 and "500" half of
    // the attack. Delay and cooldown are in milliseconds.
    static BuffEffectData Lightning(std::string script, std::string delay, std::string cooldown) {
        return {.AdditionalData = {{"shock_target_count", "2"},
                                   {"shock_damage_percent", "500"},
                                   {"shock_range", "3000"},
                                   {"shock_delay", std::move(delay)},
                                   {"cooldown", std::move(cooldown)}},
                .ScriptName = std::move(script)};
    }
};

const BuffEffectData ricochets{
    .Cookie1 = 3, .Cookie3 = 2, .Cookie4 = 0.5f, .Cookie5 = 0.25f, .ScriptName = "RicochetEffect"};

} // namespace

// Both attacks hit the first dummy, which makes 2. Just the first attack starts a chain, as the
// cooldown of 9 seconds outlasts the second, and its two jumps give 0.5 to each of the next two
// dummies. The fourth is beyond the count.
TEST_F(NormalAttacks, LightningJumpsAsOftenAsItsRowSaysAndThenRests) {
    for (auto [type, event, script] : {std::tuple{AttackType::Range, BuffEventType::RangeAttackHit, "ElectroEffect"},
                                       {AttackType::Melee, BuffEventType::MeleeAttackHit, "MeleeElectroEffect"}}) {
        AttackableUnit& hero = Hero(type);
        auto queue = Queue(4);
        Empower(hero, event, Lightning(script, "50", "9000"));
        Attack(hero);
        Attack(hero);
        EXPECT_EQ(Shares(queue, hero), (std::vector{2.f, 0.5f, 0.5f, 0.f})) << script;
        RemoveAll();
    }
}

TEST_F(NormalAttacks, OverlappingChainsEachShockTheirOwnUnits) {
    AttackableUnit& hero = Hero(AttackType::Melee);
    auto near = Queue(3), far = Queue(3, {2, 0, 12});
    Empower(hero, BuffEventType::MeleeAttackHit, Lightning("MeleeElectroEffect", "200", "0"));
    // Raises the hit event without an attack, so the struck units themselves take nothing. The
    // delay of 200 ms keeps the first chain under way when the second starts, and with no cooldown
    // nothing holds that one back. The rows are 8.8 apart, too far for a jump between them.
    for (AttackableUnit* struck : {near[0], far[0]}) {
        GameplayHelper::TriggerBuffEventProcess(
            {&hero, BuffEventType::MeleeAttackHit},
            {.From = &hero, .Targets = {struck}, .SpellSource = hero.NormalAttackSpell});
    }
    Run(1);
    EXPECT_EQ(Shares(near, hero), (std::vector{0.f, 0.5f, 0.5f}));
    EXPECT_EQ(Shares(far, hero), (std::vector{0.f, 0.5f, 0.5f}));
}

TEST_F(NormalAttacks, AChainEndsWhenItsNextUnitOrItsHeroIsGone) {
    AttackableUnit& hero = Hero(AttackType::Range);
    auto queue = Queue(3);
    Empower(hero, BuffEventType::RangeAttackHit, Lightning("ElectroEffect", "2000", "0"));
    Attack(hero);
    // The shot has landed but its first jump is 2 seconds away, so the chain loses its next unit
    // while waiting. It must not skip ahead to the third one.
    Remove(*queue[1]);
    Run(5);
    AttackableUnit& newcomer = Dummy({4.5f, 0, 3.2f}); // in the body that has just returned to the pool
    Attack(hero);
    // This time the next unit is alive and in range, and the chain has to stop because its hero is
    // gone.
    Remove(hero);
    Run(5);
    EXPECT_TRUE(DamageTo(newcomer).empty());
    EXPECT_TRUE(DamageTo(*queue[2]).empty());
}

TEST_F(NormalAttacks, TheElectroScriptAddsToTheSpellsDamage) {
    AttackableUnit& hero = Hero(AttackType::Range);
    auto queue = Queue(3);
    Spell& gun = *hero.NormalAttackSpell;
    gun.AddScript(std::make_shared<ElectroSpellScript>(gun, 1, 0.5f, gun.GetSpellTotalDamage(), 3, 0, 26, 27, true));
    Attack(hero);
    // The script stays on the spell, and the second shot has to start its lightning without any
    // equipment.
    gun.SetEquipment(nullptr);
    Attack(hero);
    EXPECT_EQ(Shares(queue, hero), (std::vector{2.f, 2.5f, 0.f}));
}

TEST_F(NormalAttacks, RicochetsWeakenAndStartNoLightning) {
    AttackableUnit& hero = Hero(AttackType::Range);
    auto queue = Queue(4);
    Empower(hero, BuffEventType::Immediately, ricochets);
    Attack(hero);
    Run(1);
    // Each bounce deals half of the one before, and the fourth dummy is out of bounces.
    EXPECT_EQ(Shares(queue, hero), (std::vector{1.f, 0.5f, 0.25f, 0.f}));

    hits.clear();
    Empower(hero, BuffEventType::RangeAttackHit, Lightning("ElectroEffect", "0", "0"));
    Attack(hero);
    Run(1);
    // Lightning from the direct hit adds 0.5 to the second and third: 0.5 + 0.5 and 0.25 + 0.5. If
    // a bounce started a chain as well, the fourth dummy would be shocked too, because there is no
    // cooldown to prevent it.
    EXPECT_EQ(Shares(queue, hero), (std::vector{1.f, 1.f, 0.75f, 0.f}));
}

TEST_F(NormalAttacks, AScriptAddsAProjectileToEveryCast) {
    AttackableUnit& hero = Hero(AttackType::Range);
    AttackableUnit& target = Dummy({2, 0, 5});
    Spell& gun = *hero.NormalAttackSpell;
    for (int row : {65, -1}) {
        auto script = std::make_shared<LySkill3SpellScript>(gun, row);
        script->SetNormalSpell(gun);
        gun.AddScript(script);
    }
    Attack(hero);
    // The gun's own shot makes 1, and the two scripts together add one more.
    EXPECT_EQ(Shares({&target}, hero), std::vector{2.f});
}

// The chance is written in thousandths of a percent, so "100000" is certain, and the threshold of
// "300" means 30 % of the health. A target at 40 % survives the same shot that ends one at 30 %.
TEST_F(NormalAttacks, AHeadshotKillsOnlyTheWeakened) {
    AttackableUnit& hero = Hero(AttackType::Range);
    AttackableUnit& target = Dummy({2, 0, 5});
    Empower(hero, BuffEventType::RangeAttackHit,
            {.AdditionalData = {{"headshot_chance", "100000"},
                                {"remain_hp_percent_threshold", "300"},
                                {"target_filter", "Monster"}},
             .ScriptName = "HeadshotEffect"});
    for (auto [health, dies] : {std::pair{0.4f, false}, {0.3f, true}}) {
        target.Stats().SetCurrentPercentHP(health);
        Attack(hero);
        EXPECT_EQ(target.IsDead(), dies);
    }
}

TEST_F(NormalAttacks, AHeadshotsChanceIsThatOfAShotHoweverManyPelletsItHas) {
    constexpr int blunderbuss = 201002, marksman = 2033, shots = 60;
    AttackableUnit& hero = Hero(AttackType::Range);
    Equip(hero, blunderbuss);
    hero.UnlimitedSpellBullet = true;
    dynamic_cast<ChampionCharacter&>(hero).RestorePowerUp(*ContentManager::Instance()->GetDungeonBuffConfig(marksman));
    int ended = 0;
    for (int i = 0; i < shots; ++i) {
        AttackableUnit& target = Dummy({2, 0, 3.2f});
        // So much health that pellets cannot kill by their damage. A death is then the headshot's
        // work, and 25 % keeps the target weak enough for it.
        target.Stats().InitCharacterStats(target, {.MaxHP = 1e8f});
        target.Stats().SetCurrentPercentHP(0.25f);
        Attack(hero);
        ended += target.IsDead();
        if (!target.IsDead()) Remove(target);
        Run(1);
    }
    // One shot in three should kill, which makes 20, and the margin of 15 is about four standard
    // deviations. If, say, five pellets each had a try, 1 - (2/3)^5 = 87 % of the shots would
    // kill, about 52.
    EXPECT_NEAR(ended, shots / 3, 15);
}

TEST_F(NormalAttacks, FurySplashesOnThoseWhomTheSwingMissed) {
    AttackableUnit& hero = Hero(AttackType::Melee);
    auto queue = Queue(3);
    Empower(hero, BuffEventType::MeleeAttackHit,
            {.AdditionalData = {{"fury_range", "3000"}, {"damage_percent", "20000"}}, .ScriptName = "MeleeFuryEffect"});
    Attack(hero);
    // The splash is 20 % of 100 attack, so 20, which is half of the 40 that fists deal. It spares
    // the dummy that the swing hit, and the third is out of range.
    EXPECT_EQ(Shares(queue, hero), (std::vector{1.f, 0.5f, 0.f})); // fists deal 40 % of the attack
}

TEST_F(NormalAttacks, TheThirdHitBringsAHarderBlowWhoseBonusEndsWithItOrWithTheBuff) {
    constexpr int drumRoll = 2018;
    AttackableUnit& hero = Hero(AttackType::Melee);
    auto queue = Queue(1);
    const float speed = hero.Stats().Total(BaseStatDefinitions::attack_spd);
    Grant(drumRoll, &hero, hero);
    for (int swing = 0; swing < 3; ++swing) Attack(hero);
    // Three plain swings would come to 3, so the harder blow accounts for the other 1.6.
    EXPECT_EQ(Shares(queue, hero), std::vector{4.6f});
    EXPECT_FLOAT_EQ(hero.Stats().Total(BaseStatDefinitions::attack_spd), speed);

    // Events without real hits bring up the bonus, and the buff is ended before a blow can use it
    // up. Ending must then give back both the attack speed and the spell's damage bonus.
    for (int hit = 0; hit < 3; ++hit) {
        GameplayHelper::TriggerBuffEventProcess({&hero, BuffEventType::MeleeAttackHit}, {.From = &hero});
    }
    Run(0.02);
    EXPECT_GT(hero.Stats().Total(BaseStatDefinitions::attack_spd), speed);
    hero.EndBuff(drumRoll);
    EXPECT_FLOAT_EQ(hero.Stats().Total(BaseStatDefinitions::attack_spd), speed);
    EXPECT_EQ(hero.NormalAttackSpell->PhysicBonusDamagePercent, 0);
}

TEST_F(NormalAttacks, IncenseHidesAHeroAfterASkillUntilItsAttackHits) {
    constexpr int incenseSmoke = 2121;
    AttackableUnit& hero = Hero(AttackType::Range);
    // Something has to be hit, since the hiding lasts until an attack lands. The second round
    // shows that a further skill hides the hero again.
    Dummy({2, 0, 5});
    Grant(incenseSmoke, &hero, hero);
    for (int time = 0; time < 2; ++time) {
        GameplayHelper::TriggerBuffEventProcess({&hero, BuffEventType::CastSkill});
        EXPECT_FALSE(hero.CanTakeDamage(DamageType::Physic));
        Attack(hero);
        EXPECT_TRUE(hero.CanTakeDamage(DamageType::Physic));
    }
}
