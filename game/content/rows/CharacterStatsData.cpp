/*
 * Builds the stats that a unit starts with and checks that the tables can support them. Both lists
 * go through MakeStat, which joins a definition, a calculator and a starting value; base values
 * come from the character's row, additional ones are fixed here. Definitions come from the
 * ContentManager instance, so it must have them before either list is built. Check reports enum
 * values without a definition, the same gap on which MakeStat throws.
 */
#include "game/content/rows/CharacterStatsData.h"

#include "game/content/BaseStatDefinitions.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentManager.h"
#include "game/content/Stat.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/StatDefinition.h"

namespace game {
namespace {

// Ties the id of a stat to the column with its value, so that GetBaseStats can read the columns in
// a loop.
struct BaseStat {
    BaseStatDefinitions id;
    float CharacterStatsData::* value;
};

// GetBaseStats returns its stats in this order. An id without an entry is left out of that list
// with no error, so a new base stat needs a line here.
constexpr BaseStat baseStats[]{
    {BaseStatDefinitions::hp, &CharacterStatsData::MaxHP},
    {BaseStatDefinitions::atk, &CharacterStatsData::Attack},
    {BaseStatDefinitions::def, &CharacterStatsData::Defend},
    {BaseStatDefinitions::evade_rate, &CharacterStatsData::EvadeRate},
    {BaseStatDefinitions::crit_rate, &CharacterStatsData::CritRate},
    {BaseStatDefinitions::crit_dmg_rate, &CharacterStatsData::CritDamageRate},
    {BaseStatDefinitions::move_spd, &CharacterStatsData::MoveSpeed},
    {BaseStatDefinitions::attack_spd, &CharacterStatsData::AttackSpeed},
    {BaseStatDefinitions::hp_gen, &CharacterStatsData::HpRegen},
    {BaseStatDefinitions::reload_spd, &CharacterStatsData::ReloadSpeed},
    {BaseStatDefinitions::max_bullet, &CharacterStatsData::MaxBullet},
    {BaseStatDefinitions::hero_skill_cd_rate, &CharacterStatsData::HeroSkillCooldownReduction},
    {BaseStatDefinitions::weapon_skill_cd_rate, &CharacterStatsData::WeaponSkillCooldownReduction},
};

// A template because the ids come from two enums, and the error below needs the enum's type to
// print the name.
template <class Id>
Stat MakeStat(Id id, float value) {
    const StatDefinition* definition = ContentManager::Instance()->GetStatDefinition(static_cast<int>(id));
    // The definition is dereferenced next, so a missing one has to stop here.
    if (!definition) throw ContentError(fmt::format("{} has no stat definition", engine::EnumName(id)));
    return {*definition, CalculatorOf(definition->ID), value};
}

template <class Stats>
void CheckDefinitions(RowReport& report) {
    // Goes through the enum, not the table, to find rows that are missing; rows that the enum
    // doesn't know go unnoticed.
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

    // When no character has this id, the row doesn't count as a hero's and the rule below is
    // skipped.
    const CharacterData* character = report.Storage().CharacterDatas.Find(CharID);
    bool isHero = character && character->CharacterType == CharacterType::Champion;
    // Monsters have these from their level and their own row.
    if (isHero && (MaxHP <= 0 || Attack <= 0 || MoveSpeed <= 0)) {
        report.Mistake("a hero needs MaxHP, Attack and MoveSpeed");
    }
}

std::vector<Stat> CharacterStatsData::GetBaseStats() const {
    std::vector<Stat> stats;
    // `this->*` reads the column that the entry points to, so the one for hp yields MaxHP.
    for (const BaseStat& stat : baseStats) stats.push_back(MakeStat(stat.id, this->*stat.value));
    return stats;
}

std::vector<Stat> CharacterStatsData::GetAdditionalStats() {
    std::vector<Stat> stats;
    for (auto id : engine::EnumValues<AdditionalStatDefinitions>()) {
        // This one starts at 1, a factor that changes nothing; the others start at 0.
        bool isFactor = id == AdditionalStatDefinitions::weapon_ammo_bonus;
        stats.push_back(MakeStat(id, isFactor ? 1 : 0));
    }
    return stats;
}

} // namespace game
