#include "game/content/rows/CharacterStatsData.h"

#include "game/combat/Stat.h"
#include "game/content/BaseStatDefinitions.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/StatDefinition.h"

namespace game {
namespace {

struct BaseStat {
    BaseStatDefinitions id;
    float CharacterStatsData::* value;
    StatTotalCalculator calculator;
};

constexpr BaseStat baseStats[]{
    {BaseStatDefinitions::hp, &CharacterStatsData::MaxHP, BaseTotalCalculator},
    {BaseStatDefinitions::atk, &CharacterStatsData::Attack, BaseTotalCalculator},
    {BaseStatDefinitions::def, &CharacterStatsData::Defend, BaseTotalCalculator},
    {BaseStatDefinitions::evade_rate, &CharacterStatsData::EvadeRate, TotalRateCalculator},
    {BaseStatDefinitions::crit_rate, &CharacterStatsData::CritRate, TotalRateCalculator},
    {BaseStatDefinitions::crit_dmg_rate, &CharacterStatsData::CritDamageRate, TotalRateCalculator},
    {BaseStatDefinitions::move_spd, &CharacterStatsData::MoveSpeed, BaseTotalCalculator},
    {BaseStatDefinitions::attack_spd, &CharacterStatsData::AttackSpeed, TotalRateCalculator},
    {BaseStatDefinitions::hp_gen, &CharacterStatsData::HpRegen, BaseTotalCalculator},
    {BaseStatDefinitions::reload_spd, &CharacterStatsData::ReloadSpeed, TimeReductionCalculator},
    {BaseStatDefinitions::max_bullet, &CharacterStatsData::MaxBullet, BaseTotalCalculator},
    {BaseStatDefinitions::hero_skill_cd_rate, &CharacterStatsData::HeroSkillCooldownReduction, TimeReductionCalculator},
    {BaseStatDefinitions::weapon_skill_cd_rate, &CharacterStatsData::WeaponSkillCooldownReduction,
     TimeReductionCalculator},
};

struct AdditionalStat {
    AdditionalStatDefinitions id;
    StatTotalCalculator calculator;
    float value = 0;
};

constexpr AdditionalStat additionalStats[]{
    {AdditionalStatDefinitions::max_hp_percent_regen, TotalRateCalculator},
    {AdditionalStatDefinitions::life_steal, BaseTotalCalculator},
    {AdditionalStatDefinitions::healing_modify, TotalRateCalculator},
    {AdditionalStatDefinitions::weapon_ammo_bonus, BaseTotalCalculator, 1}, // a factor
    {AdditionalStatDefinitions::hp_virtual, BaseTotalCalculator},
    {AdditionalStatDefinitions::bullet_speed, BaseTotalCalculator},
    {AdditionalStatDefinitions::bullet_lifetime, BaseTotalCalculator},
    {AdditionalStatDefinitions::decrease_debuff_time, BaseTotalCalculator},
};

template <class Id>
Stat MakeStat(Id id, StatTotalCalculator calculator, float value) {
    const StatDefinition* definition = ContentManager::Instance()->GetStatDefinition(static_cast<int>(id));
    if (!definition) throw ContentError(fmt::format("{} has no stat definition", engine::EnumName(id)));
    return {*definition, calculator, value};
}

template <class Stats>
void CheckDefinitions(RowReport& report) {
    for (Stats stat : engine::EnumValues<Stats>()) {
        if (report.Storage().StatDefinitionDatas.Find(stat)) continue;
        report.Mistake(
            fmt::format("{} has no row {} in StatDefinitionDatas", engine::EnumName(stat), static_cast<int>(stat)));
    }
}

} // namespace

void CharacterStatsData::Check(RowReport& report) const {
    CheckDefinitions<BaseStatDefinitions>(report);
    CheckDefinitions<AdditionalStatDefinitions>(report);

    const CharacterData* character = report.Storage().CharacterDatas.Find(CharID);
    bool isHero = character && character->CharacterType == CharacterType::Champion;
    // Monsters have these from their level and their own row.
    if (isHero && (MaxHP <= 0 || Attack <= 0 || MoveSpeed <= 0)) {
        report.Mistake("a hero needs MaxHP, Attack and MoveSpeed");
    }
}

std::vector<Stat> CharacterStatsData::GetBaseStats() const {
    std::vector<Stat> stats;
    for (const BaseStat& stat : baseStats) stats.push_back(MakeStat(stat.id, stat.calculator, this->*stat.value));
    return stats;
}

std::vector<Stat> CharacterStatsData::GetAdditionalStats() {
    std::vector<Stat> stats;
    for (const AdditionalStat& stat : additionalStats) {
        stats.push_back(MakeStat(stat.id, stat.calculator, stat.value));
    }
    return stats;
}

} // namespace game
