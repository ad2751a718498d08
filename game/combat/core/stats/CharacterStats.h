#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/BaseStatDefinitions.h"
#include "game/content/Stat.h"

#include <optional>
#include <vector>

namespace game {

class AttackableUnit;
struct CharacterStatsData;

/// The stats, hit points and shield of one unit. `InitCharacterStats` makes all stats anew for each life of the unit,
/// so look a stat up when it is needed and keep no pointer to it.
class CharacterStats {
public:
    engine::Ref<AttackableUnit> Owner;
    float HpGain = 0;
    float AttackGain = 0;
    float DefendGain = 0;
    float CurrentHealthPoint = 0;
    float CurrentHpVirtual = 0; // the shield, which takes damage first
    float MaxHpVirtual = 0;     // what a full shield bar stands for
    int Level = 0;

    // Where present, these replace the values of the row of each projectile that the unit launches.
    std::optional<bool> overrideBounce;
    std::optional<int> overrideBounceLimit;
    std::optional<bool> overridePierce;
    std::optional<int> overridePierceLimit;

    virtual ~CharacterStats() = default;

    /// Discards all modifiers and overrides; the unit has full hit points and no shield. Posts nothing.
    void InitCharacterStats(AttackableUnit& owner, const CharacterStatsData& data);
    /// Regenerates hit points.
    void OnUpdate(float deltaTime);

    const std::vector<Stat>& Stats() const { return stats; }
    // Null for a stat that the unit doesn't have.
    const Stat* GetBaseStatByID(int id) const;
    Stat* GetBaseStatByID(int id) { return const_cast<Stat*>(std::as_const(*this).GetBaseStatByID(id)); }
    Stat* GetBaseStat(BaseStatDefinitions id) { return GetBaseStatByID(static_cast<int>(id)); }
    Stat* GetAdditionalStat(AdditionalStatDefinitions id) { return GetBaseStatByID(static_cast<int>(id)); }
    // 0 for a stat that the unit doesn't have.
    float Total(int id) const;
    float Total(BaseStatDefinitions id) const { return Total(static_cast<int>(id)); }
    float Total(AdditionalStatDefinitions id) const { return Total(static_cast<int>(id)); }
    float MaxHealthPoint() const { return Total(BaseStatDefinitions::hp); }
    /// A fraction: 1 is full.
    float GetCurrentHealthPointPercent() const;

    void LevelUp() { ++Level; }
    /// Levels up until the level exceeds that one.
    void SetLevel(int level);

    /// Merges it into the stat with the same id, if there is one.
    void AddStat(const Stat& stat);

    // Each of the following posts `EventID::CharacterHpChange`.
    void AddModifier(const CharacterStatsModifier& modifier);
    void RemoveModifier(const CharacterStatsModifier& modifier);
    /// Clamps the hit points to their maximum.
    void RefreshStats();
    /// A fraction of the maximum, which is not clamped.
    void SetCurrentPercentHP(float percent);
    /// Refills the shield to the sum of all that was ever granted.
    virtual void AddHpVirtualByValue(float value);
    /// A fraction of the maximum hit points. Returns the amount.
    float AddHpVirtualByPercent(float percent);
    void PostHpChange() const;

private:
    std::vector<Stat> stats;
};

} // namespace game
