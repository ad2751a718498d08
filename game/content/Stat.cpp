/*
 * Works out the total of a stat from its parts and writes it as text for screens. A `Stat` keeps
 * the parts as they were added, and each method that changes them ends in `UpdateTotal`, so the
 * total can't lag behind. How the parts combine depends on the calculator given at construction;
 * `CalculatorOf` picks one by the stat's id. The text methods only read the parts and the total.
 */
#include "game/content/Stat.h"

#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/content/BaseStatDefinitions.h"
#include "game/content/rows/StatDefinition.h"
#include "game/core/extensions/ExtensionString.h"

using engine::FormatText;
using engine::NumberText;

namespace game {
namespace {

// For a share this is 0.1 percent; a gain of exactly this size is still hidden.
constexpr float smallestShownGain = 0.001f;

constexpr float InPercent(float share) {
    return share * 100;
}

} // namespace

// `StatID` is neither compared nor changed, so the caller must pair a modifier with the right
// stat.
StatModifier& StatModifier::operator+=(const StatModifier& other) {
    BaseValue += other.BaseValue;
    BaseBonus += other.BaseBonus;
    PercentBaseBonus += other.PercentBaseBonus;
    FlatBonus += other.FlatBonus;
    PercentBonus += other.PercentBonus;
    return *this;
}

StatModifier& StatModifier::operator-=(const StatModifier& other) {
    BaseValue -= other.BaseValue;
    BaseBonus -= other.BaseBonus;
    PercentBaseBonus -= other.PercentBaseBonus;
    FlatBonus -= other.FlatBonus;
    PercentBonus -= other.PercentBonus;
    return *this;
}

// Returns a reference so that the caller can change the part. Any method not listed ends at
// `PercentBonus`.
float& StatModifier::Part(StatAddedMethod method) {
    switch (method) {
    case StatAddedMethod::PercentBaseBonus: return PercentBaseBonus;
    case StatAddedMethod::BaseBonus: return BaseBonus;
    case StatAddedMethod::BaseValue: return BaseValue;
    case StatAddedMethod::FlatBonus: return FlatBonus;
    default: return PercentBonus;
    }
}

// The base bonuses are applied before the flat bonus, and the last percentage covers both. With
// 100, +20, 0.5, +10 and 0.1, the base is 120 * 1.5 = 180, and the total (180 + 10) * 1.1 = 209.
float BaseTotalCalculator(const StatModifier& parts) {
    float base = (parts.BaseValue + parts.BaseBonus) * (1 + parts.PercentBaseBonus);
    return (base + parts.FlatBonus) * (1 + parts.PercentBonus);
}

// A base value of 10 with a bonus of 0.2 gives 8. The other parts have no effect.
float TimeReductionCalculator(const StatModifier& parts) {
    return parts.BaseValue * (1 - parts.BaseBonus);
}

float TotalRateCalculator(const StatModifier& parts) {
    return parts.BaseValue + parts.BaseBonus;
}

StatTotalCalculator CalculatorOf(int stat) {
    switch (static_cast<BaseStatDefinitions>(stat)) {
    case BaseStatDefinitions::evade_rate:
    case BaseStatDefinitions::crit_rate:
    case BaseStatDefinitions::crit_dmg_rate:
    case BaseStatDefinitions::attack_spd: return TotalRateCalculator;
    case BaseStatDefinitions::reload_spd:
    case BaseStatDefinitions::hero_skill_cd_rate:
    case BaseStatDefinitions::weapon_skill_cd_rate: return TimeReductionCalculator;
    default: break;
    }
    // The same number is tried against a second enum, since ids of both kinds arrive as a plain
    // int.
    auto further = static_cast<AdditionalStatDefinitions>(stat);
    bool isRate = further == AdditionalStatDefinitions::max_hp_percent_regen ||
                  further == AdditionalStatDefinitions::healing_modify;
    return isRate ? TotalRateCalculator : BaseTotalCalculator;
}

// Finds out by trial: 1 is added to the part and the totals are compared. The base value starts at
// 1 so that percentages have something to multiply. For a time reduction, a base bonus takes the
// total from 1 to 0, which gives false; a part that the calculator ignores also gives false.
bool RaisesStat(int stat, StatAddedMethod part) {
    StatModifier parts{.BaseValue = 1};
    float before = CalculatorOf(stat)(parts);
    parts.Part(part) += 1;
    return CalculatorOf(stat)(parts) > before;
}

// Only the address of the definition is kept, so it must outlive the stat.
Stat::Stat(const StatDefinition& definition, StatTotalCalculator calculator, float baseValue)
    : definition(&definition), calculator(calculator), parts{.StatID = definition.ID, .BaseValue = baseValue} {
    UpdateTotal();
}

void Stat::SetBaseValue(float value) {
    parts.BaseValue = value;
    UpdateTotal();
}

void Stat::ApplyStatModifier(const StatModifier& modifier) {
    parts += modifier;
    UpdateTotal();
}

// Subtracts from the unclamped parts, so a capped total comes back right. With a maximum of 100,
// 90 + 20 shows 100, and removing the 20 gives 90, not 80.
void Stat::RemoveStatModifier(const StatModifier& modifier) {
    parts -= modifier;
    UpdateTotal();
}

// Rounding comes before the limits, so the range has the last word even when a limit isn't whole.
void Stat::UpdateTotal() {
    total = calculator(parts);
    if (definition->ValueFormat == StatValueFormat::Int) total = static_cast<float>(engine::RoundToInt(total));
    total = std::max(std::min(total, definition->Max), definition->Min);
}

bool Stat::IsShare() const {
    return definition->ValueFormat == StatValueFormat::Float;
}

std::string Stat::TotalFormat() const {
    // Measured from the base value alone, so a base bonus counts as gain. A loss isn't shown: the
    // text then holds just the base value.
    float gain = total - BaseValue();
    if (IsShare()) {
        std::string base = FormatText("{0:0.0}% ", InPercent(BaseValue()));
        return gain > 0 ? base + FormatText("<color=#40AC1A>(+{0:0.0}%)", InPercent(gain)) : base;
    }
    std::string base = NumberText(BaseValue()) + " ";
    return gain > 0 ? base + FormatText("<color=#40AC1A>(+{0: 0.0})", gain) : base;
}

std::string Stat::GetBaseValueStringFormat() const {
    if (IsShare()) return FormatText("{0:0.0}%", InPercent(BaseValue()));
    return ExtensionString::TruncateFloat(BaseValue());
}

std::string Stat::GetTotalValueStringFormat() const {
    if (IsShare()) return FormatText("{0:F1}%", InPercent(total));
    bool isWhole = total == std::trunc(total);
    return isWhole ? NumberText(total) : FormatText("{0:F1}", total);
}

std::string Stat::GetDiffValueStringFormat() const {
    float gain = total - BaseValue();
    if (gain <= smallestShownGain) return "";
    return IsShare() ? FormatText("(+{0:F2}%)", InPercent(gain)) : "(+" + ExtensionString::TruncateFloat(gain) + ")";
}

std::string Stat::BaseValueFormat() const {
    return IsShare() ? FormatText("{0:0.0}%", InPercent(total)) : NumberText(total);
}

} // namespace game
