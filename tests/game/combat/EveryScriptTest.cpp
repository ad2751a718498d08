/*
 * Runs each shipped buff, power-up, passive spell and perk in a staged fight, so that a broken row
 * or a script that fails to clean up is found without a test of its own. `StateOf` turns a unit
 * into text, `FightWith` compares that text before and after, and `met` gathers script names to
 * set against a registry. A script that is registered but used by no shipped row therefore fails
 * too. Perks are the exception in the end: they must leave a change, and the power-ups are checked
 * for hits and leftover projectiles instead.
 */
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/PassiveSpell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/combat/scripts/effects/ABuffEffect.h"
#include "game/combat/scripts/effects/BuffConditions.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/content/rows/StatDefinition.h"
#include "tests/game/combat/BuffRig.h"

#include <set>

using namespace engine;
using namespace game;

namespace {

/// All that a script may change on a unit and must give back, as lines that a failure can show.
std::string StateOf(const AttackableUnit& unit) {
    std::string state;
    const CharacterStats& stats = unit.Stats();
    for (const Stat& stat : stats.Stats()) {
        // Rounded to thousandths, so that the small float error from adding a bonus and taking it
        // back does not count as a difference.
        state += fmt::format("{} {}\n", stat.StatData().Name, std::lround(stat.Total() * 1000));
    }
    state += fmt::format("bounce {} {}, pierce {} {}\n", stats.overrideBounce.has_value(),
                         stats.overrideBounceLimit.has_value(), stats.overridePierce.has_value(),
                         stats.overridePierceLimit.has_value());
    const CharacterStatus& status = unit.Status();
    // Counts votes instead of reading the flags. A forgotten vote shows up even where it does not
    // change the flag's value.
    for (const auto* flag : {&status.Stun, &status.IgnoreStun, &status.IgnoreKnockBack, &status.IgnoreDamage,
                             &status.LockMovement, &status.LockRotation, &status.HasBodyShield, &status.HasHeadshot}) {
        state += fmt::format("votes {}\n", flag->Modifiers().size());
    }
    for (const auto& [slot, spell] : unit.Spells()) {
        state += fmt::format("spell {}: {} scripts, {} modifiers, {} projectile effects, {}% damage\n",
                             spell->SpellData.SpellID, spell->SpellScripts.size(), spell->NormalAttackModifiers.size(),
                             spell->ProjectileVfxIds.size(), spell->PhysicBonusDamagePercent);
    }
    return state;
}

/// Each family of scripts has one test here: it gives a hero every shipped row through `FightWith`, and compares the
/// scripts that it met with the family's registry.
struct EveryScript : BuffRig {
    using Step = std::function<void(AttackableUnit& hero)>;

    /// A short fight with all that scripts wait for. Afterwards hero and monster must be what they were.
    void FightWith(AttackType type, const Step& give, const Step& takeAway) {
        // The hero stands at (2, 0, 2) and attacks along +z, so the monster is 1.2 ahead in the
        // line of fire and the bystander 2 to the side of it.
        AttackableUnit& hero = Hero(type);
        AttackableUnit& monster = Dummy({2, 0, 3.2f});
        AttackableUnit& bystander = Dummy({4, 0, 3.2f});
        const std::string before = StateOf(hero) + StateOf(monster);

        // `before` must be taken ahead of this step. Health is not part of it, so the damage dealt
        // in the fight does not disturb the comparison.
        give(hero);
        GameplayHelper::TriggerBuffEventProcess({&hero, BuffEventType::NewLevel});
        GameplayHelper::TriggerTakeDamageAction({.From = &monster, .Targets = {&hero}, .Damage = 100});
        GameplayHelper::TriggerBuffEventProcess({&hero, BuffEventType::CastSkill});
        for (int attack = 0; attack < 3; ++attack) Attack(hero);
        takeAway(hero);
        // Scripts may have put buffs on others, and `takeAway` deals with the hero alone. The
        // second that follows lets delayed effects run out before the states are compared.
        for (AttackableUnit* unit : {&hero, &monster, &bystander}) unit->CharacterBuff()->ClearAllBuffs();
        Run(1);

        EXPECT_EQ(StateOf(hero) + StateOf(monster), before);
        RemoveAll();
    }

    // Works in one direction: each registered name must have been met, but `met` may hold further
    // names.
    void ExpectMet(const std::vector<std::string>& registered) {
        for (const std::string& name : registered) EXPECT_TRUE(met.contains(name)) << "no shipped row uses " << name;
    }

    std::set<std::string> met;
};

} // namespace

TEST_F(EveryScript, OfABuffRunsFromItsShippedRowAndLeavesNothingBehind) {
    const ContentManager& content = *ContentManager::Instance();
    // Loops over a copy, because `Define` adds rows during the loop.
    for (const BuffData* row : content.Storage.BuffDatas.Rows().Copy()) {
        SCOPED_TRACE(fmt::format("buff {}, {}", row->ID, row->Name));
        BuffData certain = *row;
        certain.BuffAddPercentage = 100;
        // A row with a chance below 100 would sometimes not be granted and fail the check in
        // `give` at random. It runs as a certain twin under an id of its own, and the others run
        // under their shipped id.
        const int id = row->BuffAddPercentage < 100 ? Define(certain) : row->ID;
        auto give = [&](AttackableUnit& hero) {
            Grant(id, &hero, hero);
            auto buff = hero.CharacterBuff()->GetBuffWithID(id);
            // Leaves just this lambda when it fails. The fight still goes on and cleans up, and
            // the next row gets its turn.
            ASSERT_TRUE(buff);
            // Names are taken from the objects on the live buff, so a script counts as met once it
            // was really created.
            for (const auto& effect : buff->BuffEffects) met.insert(effect->BuffEffectData.ScriptName);
            for (const auto& condition : {buff->AddCondition, buff->TriggerCondition, buff->EndCondition}) {
                met.insert(condition->BuffConditionData.ScriptName);
            }
        };
        bool isForMelee = row->TriggerType == BuffEventType::MeleeAttackHit;
        FightWith(isForMelee ? AttackType::Melee : AttackType::Range, give,
                  [&](AttackableUnit& hero) { hero.EndBuff(id); });
    }
    EXPECT_EQ(Mistakes(), "");
    ExpectMet(BuffEffectCreator::Names());
    ExpectMet(BuffConditionCreator::Names());
}

TEST_F(EveryScript, OfAllPowerUpsTogetherBearsDeathsAndTheHerosRemovalInMidFight) {
    const ContentDataStorage& rows = ContentManager::Instance()->Storage;
    for (const EquipmentData* weapon : rows.EquipmentDataDatas.Rows()) {
        if (weapon->EquipmentType != EquipmentType::Weapon) continue;
        SCOPED_TRACE(weapon->Name);
        auto& hero = dynamic_cast<ChampionCharacter&>(Hero());
        Equip(hero, weapon->ID);
        // No power-up is left out, so their scripts also have to bear each other on one hero.
        for (const auto* powerUp : rows.DungeonBuffConfigs.Rows()) hero.RestorePowerUp(*powerUp);
        // Health of 800, 200, 1800 and 3200 spreads the deaths over the fight, so that scripts
        // meet targets that die while others still stand.
        for (float x : {2.f, 1.f, 3.f, 4.f}) Dummy({x, 0, 3.4f}).Stats().CurrentHealthPoint = 200 * x * x;
        hits.clear();
        for (int attack = 0; attack < 4; ++attack) {
            hero.Cast(*hero.NormalAttackSpell, nullptr, {0, 0, 1});
            Run(0.4, 0.04);
        }
        EXPECT_FALSE(hits.empty());

        // Takes the hero away right after the last attack, when its projectiles and delayed
        // effects may still be under way. They have to finish without their owner, and after 6
        // seconds no projectile may be left.
        Objects().ClearChampions();
        Run(6, 0.2);
        EXPECT_TRUE(All<SpellProjectile>().empty());
        RemoveAll();
    }
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(EveryScript, OfAPassiveSpellRunsFromItsShippedRowAndLeavesNothingBehind) {
    std::vector<std::string> passives = SpellCreator::Scripts::Names();
    // The registry holds other spell scripts as well. Each is created once to see whether it is a
    // `PassiveSpell`, and the rest are dropped from the list that `ExpectMet` checks.
    std::erase_if(passives, [](const std::string& name) {
        return !std::dynamic_pointer_cast<PassiveSpell>(SpellCreator::Scripts::Create(name));
    });
    for (const SpellData* row : ContentManager::Instance()->Storage.SpellDatas.Rows()) {
        if (std::ranges::count(passives, row->OverrideLogicScript) == 0) continue;
        SCOPED_TRACE(fmt::format("spell {}, {}", row->SpellID, row->Name));
        met.insert(row->OverrideLogicScript);
        FightWith(
            AttackType::Range, [&](AttackableUnit& hero) { EXPECT_TRUE(hero.AddSpell(row->SpellID)); },
            [&](AttackableUnit& hero) { hero.RemoveSpell(row->SpellID); });
        Run(3, 0.1); // for burning ground
        EXPECT_TRUE(All<SpellProjectile>().empty());
    }
    EXPECT_EQ(Mistakes(), "");
    ExpectMet(passives);
}

TEST_F(EveryScript, OfAPerkRunsFromItsShippedRowAndActs) {
    const auto& rows = ContentManager::Instance()->Storage.NftSpellPassiveDatas;
    EXPECT_EQ(rows.Rows().size(), 15u);
    for (const NFTSpellPassiveData* row : rows.Rows()) {
        SCOPED_TRACE(fmt::format("perk {}, {}", row->ID, row->Name));
        // Has to be set before `FightWith` and `Hero` below, since the perk under test comes from
        // this record and not from a grant.
        heroRecord->nft_data = {.passive_skill_ids = {row->ID}};
        // Perks leave their bonuses on purpose, but only once a floor has begun or much health is lost.
        FightWith(AttackType::Melee, [](AttackableUnit&) {}, [](AttackableUnit&) {});

        AttackableUnit& hero = Hero();
        AttackableUnit& monster = Dummy({2, 0, 3.2f});
        CharacterNFTSpell& perks = *hero.CharacterNFTSpell;
        hero.Stats().InitCharacterStats(
            hero, {.MaxHP = 10000, .Attack = 100, .CritDamageRate = 1.5f, .MoveSpeed = 3, .AttackSpeed = 1});
        // Covers the hero's state, both healths and the monster's buffs. A perk passes if it
        // changes any one of these.
        const auto outcome = [&] {
            return fmt::format("{} {} {} {}", StateOf(hero), Health(hero), Health(monster),
                               monster.CharacterBuff()->Buffs.size());
        };
        // A fifth of the maximum, for perks that wait for low health. It is set before `before` is
        // read, so it does not count as a change itself.
        hero.Stats().CurrentHealthPoint = 2000;
        const std::string before = outcome();
        const Ref<AttackableUnit> targets[]{&monster};
        // Perks may act by chance, hence many tries. At a chance of 10 %, for example, 60 misses
        // in a row happen about twice in a thousand runs.
        for (int roll = 0; roll < 60; ++roll) {
            // The triggers take no arguments, so target and damage must be stored before they
            // fire.
            perks.SetAtkAdditionalData(&monster, 100);
            perks.SetNormalAtkAdditionalData(targets, 100);
            perks.SetTakeDamgeAdditionalData(&monster, 100);
            perks.SpellsUpdate(1);
            for (auto fire : {&CharacterNFTSpell::TriggerAtStartGame, &CharacterNFTSpell::TriggerAtChangeHP,
                              &CharacterNFTSpell::TriggerAtAtk, &CharacterNFTSpell::TriggerAtNormalAtk,
                              &CharacterNFTSpell::TriggerAtTakeDamage}) {
                (perks.*fire)();
            }
        }
        EXPECT_NE(outcome(), before);
        RemoveAll();
    }
    EXPECT_EQ(Mistakes(), "");
}
