#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/records/HealInfo.h"
#include "game/modes/run/RunRecords.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

constexpr int biter = 501001;
constexpr int idleBoss = BattleRig::idleBoss;

void SetStat(AttackableUnit& unit, auto stat, float value) {
    unit.Stats().GetBaseStatByID(static_cast<int>(stat))->SetBaseValue(value);
}

} // namespace

TEST(CombatResolution, DefenceCritsAndMissesDecideWhatAHitTakes) {
    struct Case {
        const char* name;
        DamageEventParameters request;
        float defence = 0, evasion = 0, lost = 0;
    };
    const Case cases[]{
        {"defence is subtracted", {.Damage = 100}, 30, 0, 70},
        {"a hit takes at least 1", {.Damage = 10}, 30, 0, 1},
        {"unless defence is ignored", {.Damage = 100, .IgnoreDef = true}, 30, 0, 100},
        {"a crit comes before defence",
         {.CritRate = 1, .CritDamageRate = 2, .Damage = 100, .UseNormalAttackDamage = true},
         30,
         0,
         170},
        {"skills never crit or miss", {.CritRate = 1, .CritDamageRate = 2, .Damage = 100}, 0, 1, 100},
        {"an evaded attack takes nothing", {.Damage = 100, .UseNormalAttackDamage = true}, 0, 1, 0},
        {"a true hit lands all the same", {.Damage = 100, .TrueHitRate = 1, .UseNormalAttackDamage = true}, 0, 1, 100},
    };
    BattleRig battle;
    auto boss = battle.Monster(idleBoss, {0, 0, 4});
    for (Case hit : cases) {
        SetStat(*boss, BaseStatDefinitions::def,
                hit.defence / (1 + boss->Stats().GetBaseStatByID(3)->Parts().PercentBonus));
        SetStat(*boss, BaseStatDefinitions::evade_rate, hit.evasion);
        const float before = Health(*boss);
        hit.request.Targets = {boss};
        GameplayHelper::TriggerTakeDamageAction(hit.request);
        EXPECT_NEAR(before - Health(*boss), hit.lost, 0.01) << hit.name;
    }
}

TEST(CombatResolution, AMonsterInTheMakingHasNoHealthYetAndCannotBeHurt) {
    BattleRig battle;
    auto boss = battle.Monster(idleBoss, {0, 0, 4});
    SetStat(*boss, BaseStatDefinitions::hp, 0);
    GameplayHelper::TriggerTakeDamageAction({.Targets = {boss}, .Damage = 1});
    EXPECT_FALSE(boss->IsDead());
}

TEST(CombatResolution, AFinishingBlowKillsMonstersAndHurtsBossesMore) {
    BattleRig battle;
    auto monster = battle.Monster(biter, {0, 0, 4});
    auto boss = battle.Monster(idleBoss, {4, 0, 4});
    const DamageEventParameters blow{
        .Targets = {monster, boss},
        .Damage = 10,
        .DaggerNftDamage = {.IsDaggerNft = true, .percentIncreaseDamage = 1, .hpCatch = 0.5f},
        .IgnoreDef = true};
    GameplayHelper::TriggerTakeDamageAction(blow);
    EXPECT_FLOAT_EQ(Health(*monster), MaxHealth(*monster) - 10);

    monster->Stats().SetCurrentPercentHP(0.5f);
    boss->Stats().SetCurrentPercentHP(0.5f);
    GameplayHelper::TriggerTakeDamageAction(blow);
    EXPECT_TRUE(monster->IsDead());
    EXPECT_FLOAT_EQ(Health(*boss), MaxHealth(*boss) / 2 - 20);
}

TEST(CombatResolution, OnlyNormalAttacksStealLifeAndTheRecordCountsDamageTwice) {
    BattleRig battle;
    auto hero = battle.Hero();
    auto boss = battle.Monster(idleBoss, {0, 0, 4});
    SetStat(*hero, AdditionalStatDefinitions::life_steal, 0.1f);
    battle.Hit(*hero, 100);
    const float hurt = Health(*hero);

    DamageEventParameters hit{.From = hero, .Targets = {boss}, .Damage = 200, .IgnoreDef = true};
    GameplayHelper::TriggerTakeDamageAction(hit);
    EXPECT_FLOAT_EQ(Health(*hero), hurt);
    hit.SpellSource = hero->NormalAttackSpell;
    GameplayHelper::TriggerTakeDamageAction(hit);
    EXPECT_FLOAT_EQ(Health(*hero), hurt + 20);
    EXPECT_FLOAT_EQ(battle.Controller().gameRecordController->CharacterDamageDeal, 800);
}

TEST(CombatResolution, NobodyIsHurtDuringAPauseButHealsArrive) {
    BattleRig battle;
    auto hero = battle.Hero();
    battle.Hit(*hero, 300);
    battle.Controller().Pause();
    battle.Hit(*hero, 100);
    SetStat(*hero, AdditionalStatDefinitions::healing_modify, 0.5f);
    GameplayHelper::TriggerTakeHealAction({.Target = hero, .Amount = 100});
    EXPECT_FLOAT_EQ(Health(*hero), MaxHealth(*hero) - 150);
}
