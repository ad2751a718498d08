#pragma once
#include "game/content/Stat.h"
#include "game/content/UpStat.h"
#include "game/content/rows/StatTypes.h"

#include <span>
#include <string>
#include <vector>

namespace game {

struct HeroDataModel;
struct NftBonusStatDataModel;
struct StatAddedConfig;

/// Turns bonuses as rows and the server give them into changes of stats, and says in words what they do.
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

    /// What a blockchain hero's own bonuses add to its base stats; each is a share of the base value in whole percent.
    static std::vector<StatModifier> GetNftStatBonusModifiers(std::span<const NftBonusStatDataModel> bonuses,
                                                              std::span<const Stat> baseStats);
    /// The same bonuses as they are listed on screens.
    static std::vector<StatModifier> GetBonusStatRowDataModel(std::span<const NftBonusStatDataModel> bonuses);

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

    /// Fights in its own gear until the second tutorial is done, whoever is selected.
    static constexpr int tutorialHero = 101001;
    /// What the hero of a run wears, by the server's ids. `tutorialHero` is the player's own one, or none.
    static std::vector<std::string> GetChampionEquipments(const HeroDataModel* selectedHero,
                                                          const HeroDataModel* tutorialHero, bool isTutorial2Complete);
};

} // namespace game
