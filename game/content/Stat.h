#pragma once
#include <string>
#include <vector>

namespace game {

struct StatDefinition;
enum class StatAddedMethod;

/// What makes up a stat, and what equipment, levels and buffs add to it.
struct StatModifier {
    int StatID = 0;
    float BaseValue = 0;
    float BaseBonus = 0;
    float PercentBaseBonus = 0; // shares: 0.1 is a tenth more
    float FlatBonus = 0;
    float PercentBonus = 0;

    float& Part(StatAddedMethod method);
    StatModifier& operator+=(const StatModifier& other);
    StatModifier& operator-=(const StatModifier& other);
};

/// Changes that come and go together.
struct CharacterStatsModifier {
    std::vector<StatModifier> Modifiers;
};

/// How the parts of a stat make its total.
using StatTotalCalculator = float (*)(const StatModifier& parts);

float BaseTotalCalculator(const StatModifier& parts);
float TimeReductionCalculator(const StatModifier& parts); // the base value; a base bonus takes its share off
float TotalRateCalculator(const StatModifier& parts);     // the base value and a base bonus

/// By the stat's id.
StatTotalCalculator CalculatorOf(int stat);
/// Whether more of that part raises the total of the stat.
bool RaisesStat(int stat, StatAddedMethod part);

/// One stat of a unit. Its total is rounded and held in its range as the definition says.
class Stat {
public:
    Stat(const StatDefinition& definition, StatTotalCalculator calculator, float baseValue);

    const StatDefinition& StatData() const { return *definition; }
    const StatModifier& Parts() const { return parts; }
    float BaseValue() const { return parts.BaseValue; }
    float Total() const { return total; }

    void SetBaseValue(float value);
    void ApplyStatModifier(const StatModifier& modifier);
    void RemoveStatModifier(const StatModifier& modifier);

    // Texts for screens; stats that are shares are shown as percent.
    std::string TotalFormat() const; // the base value, then what is added to it
    std::string GetBaseValueStringFormat() const;
    std::string GetTotalValueStringFormat() const;
    std::string GetDiffValueStringFormat() const; // what is added, or nothing
    std::string BaseValueFormat() const;          // the total

private:
    void UpdateTotal();
    bool IsShare() const;

    const StatDefinition* definition;
    StatTotalCalculator calculator;
    StatModifier parts;
    float total = 0;
};

} // namespace game
