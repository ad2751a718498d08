#pragma once
#include "game/content/Stat.h"
#include "game/content/UpStat.h"
#include "game/content/rows/StatTypes.h"

#include <span>
#include <string>
#include <vector>

namespace game {

struct StatAddedConfig;

/// Turns bonuses as rows give them into changes of stats, and says in words what they do.
class CharacterDataHelper {
public:
    /// A raw amount as stats count it.
    static float FormatValue(float value, StatValueFormat format);

    /// What a bonus with that raw value changes.
    static StatModifier CreateStatModifier(const StatAddedConfig& bonus, float value);
    /// The same for levels, which replace what the level before gave: their bonus is the stat's new base value.
    static StatModifier CreateStatModifierLevelUp(const StatAddedConfig& bonus, float value);
    // All of a list. Bonuses without a row are left out.
    static CharacterStatsModifier GetStatModifiers(std::span<const UpStatFLoat> bonuses);
    static CharacterStatsModifier GetStatModifiersLevelUp(std::span<const UpStatFLoat> bonuses);

    /// Changes the stats that the modifiers name.
    static void ApplyStatModifiers(std::span<Stat> stats, std::span<const StatModifier> modifiers);
    /// Adds the modifiers of a rarity to those of a level, place by place: both list the same bonuses.
    static void AddRarityStat(CharacterStatsModifier& stat, const CharacterStatsModifier& rarityStat);

    // Texts such as "ATK +12.50%".
    static std::string GetStatStr(const StatAddedConfig& bonus, float value);
    static std::string GetStatStr(const StatModifier& modifier, const StatDefinition& stat);
    static std::string GetStatStrByBaseValue(const StatModifier& modifier, const StatDefinition& stat);
    /// How far two modifiers lie apart: "(+2.50%)".
    static std::string GetExceedStatStr(const StatModifier& one, const StatModifier& other, const StatDefinition& stat);
};

} // namespace game
