/*
 * Keeps a unit's stats in one list and derives its hit points and shield from them.
 * InitCharacterStats has to come first, as it fills the list; until then lookups find nothing and
 * totals are 0. Modifiers change the stats in the list, after which the current hit points are
 * fitted to the new maximum. Changes to hit points or shield made here end in PostHpChange, except
 * during initialisation.
 */
#include "game/combat/core/stats/CharacterStats.h"

#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"

#include <algorithm>

namespace game {
namespace {

/// Where a stat lies in a freshly initialised set: the base stats, then the additional ones, each in order.
std::size_t UsualIndexOf(int id) {
    // Base ids count from 1, so the id of the last base stat also serves as their number. Id 1
    // gives index 0, and the first additional id gives the index just after the last base stat. Id
    // 0 wraps to a huge index, which the caller's size test rejects.
    constexpr int firstAdditional = static_cast<int>(AdditionalStatDefinitions::max_hp_percent_regen);
    constexpr int baseStats = static_cast<int>(BaseStatDefinitions::weapon_skill_cd_rate);
    return static_cast<std::size_t>(id < firstAdditional ? id - 1 : id - firstAdditional + baseStats);
}

} // namespace

void CharacterStats::InitCharacterStats(AttackableUnit& owner, const CharacterStatsData& data) {
    Owner = &owner;
    stats = data.GetBaseStats();
    // Goes through AddStat, so an additional stat whose id is already among the base stats is
    // merged instead of listed twice. The list must be complete before the totals below are read.
    // Level stays as it was.
    for (const Stat& stat : CharacterStatsData::GetAdditionalStats()) AddStat(stat);
    HpGain = data.HpGain;
    AttackGain = data.AttackGain;
    DefendGain = data.DefendGain;
    CurrentHealthPoint = MaxHealthPoint();
    CurrentHpVirtual = Total(AdditionalStatDefinitions::hp_virtual);
    MaxHpVirtual = 0;
    overrideBounce = overridePierce = std::nullopt;
    overrideBounceLimit = overridePierceLimit = std::nullopt;
}

void CharacterStats::OnUpdate(float deltaTime) {
    float flat = Total(BaseStatDefinitions::hp_gen);
    float fraction = Total(AdditionalStatDefinitions::max_hp_percent_regen);
    if (flat <= 0 && fraction <= 0) return;
    float max = MaxHealthPoint();
    // Regeneration doesn't revive a unit at 0, and a full one posts no event each frame. Hit
    // points above the maximum are left alone, not cut.
    if (CurrentHealthPoint <= 0 || CurrentHealthPoint >= max) return;

    // With 5 flat, a fraction of 0.01, a maximum of 1000 and a healing modifier of 0.2, this is (5
    // + 10) * 1.2 = 18 per second.
    float perSecond = (flat + fraction * max) * (1 + Total(AdditionalStatDefinitions::healing_modify));
    CurrentHealthPoint = std::min(CurrentHealthPoint + perSecond * deltaTime, max);
    PostHpChange();
}

const Stat* CharacterStats::GetBaseStatByID(int id) const {
    std::size_t usual = UsualIndexOf(id);
    // The index is only a guess and the id confirms it. Where the list is laid out differently,
    // the search below still finds the stat, just more slowly.
    if (usual < stats.size() && stats[usual].StatData().ID == id) return &stats[usual];
    auto found = std::ranges::find(stats, id, [](const Stat& stat) { return stat.StatData().ID; });
    return found == stats.end() ? nullptr : &*found;
}

float CharacterStats::Total(int id) const {
    const Stat* stat = GetBaseStatByID(id);
    return stat ? stat->Total() : 0;
}

float CharacterStats::GetCurrentHealthPointPercent() const {
    float max = MaxHealthPoint();
    return max > 0 ? CurrentHealthPoint / max : 0;
}

void CharacterStats::SetLevel(int level) {
    while (Level <= level) LevelUp();
}

void CharacterStats::AddStat(const Stat& stat) {
    if (Stat* present = GetBaseStatByID(stat.StatData().ID)) {
        present->ApplyStatModifier(stat.Parts());
    } else {
        stats.push_back(stat);
    }
}

void CharacterStats::AddModifier(const CharacterStatsModifier& modifier) {
    for (const StatModifier& change : modifier.Modifiers) {
        if (Stat* stat = GetBaseStatByID(change.StatID)) stat->ApplyStatModifier(change);
    }
    // Runs once after all changes, so listeners get one event for the whole modifier, even if the
    // unit has none of its stats.
    RefreshStats();
}

void CharacterStats::RemoveModifier(const CharacterStatsModifier& modifier) {
    for (const StatModifier& change : modifier.Modifiers) {
        if (Stat* stat = GetBaseStatByID(change.StatID)) stat->RemoveStatModifier(change);
    }
    RefreshStats();
}

void CharacterStats::RefreshStats() {
    // A higher maximum doesn't heal, but a lower one cuts. A unit at 900 of 1000 that gains 200
    // stands at 900 of 1200; healed to 1200, it drops to 1000 when the modifier goes.
    CurrentHealthPoint = std::min(CurrentHealthPoint, MaxHealthPoint());
    PostHpChange();
}

void CharacterStats::SetCurrentPercentHP(float percent) {
    CurrentHealthPoint = MaxHealthPoint() * percent;
    PostHpChange();
}

void CharacterStats::AddHpVirtualByValue(float value) {
    Stat* shield = GetAdditionalStat(AdditionalStatDefinitions::hp_virtual);
    if (!shield) return;
    shield->SetBaseValue(shield->BaseValue() + value);
    // Taking the larger value keeps the bar from being shorter than the shield when modifiers
    // raise the total above the sum of the grants. Without modifiers, a shield of 100 worn down to
    // 40 and granted 50 is back at 150 of 150.
    MaxHpVirtual = std::max(MaxHpVirtual + value, shield->Total());
    CurrentHpVirtual = shield->Total();
    PostHpChange();
}

float CharacterStats::AddHpVirtualByPercent(float percent) {
    float value = MaxHealthPoint() * percent;
    AddHpVirtualByValue(value);
    // The amount asked for, before modifiers on the shield stat; it is returned even if the unit
    // has no such stat.
    return value;
}

void CharacterStats::PostHpChange() const {
    APIEventManager::Dispatcher().PostEvent(EventID::CharacterHpChange,
                                            CharacterHpChangeEventData{.character = Owner,
                                                                       .lastHp = CurrentHealthPoint,
                                                                       .newHp = CurrentHealthPoint,
                                                                       .maxHp = MaxHealthPoint(),
                                                                       .newVirtualHP = CurrentHpVirtual,
                                                                       .maxVirtualHP = MaxHpVirtual});
}

} // namespace game
