#pragma once
#include <optional>
#include <vector>

namespace game {

/// What a weapon changes in the row of its spell. Absent values leave it as it is.
struct SpellOverrideData {
    std::optional<float> SpellPhysicDamageBonus;
    std::optional<int> MaxAmmoCount;
    std::optional<float> Cooldown;          // seconds
    std::optional<float> ReloadTimePerAmmo; // seconds
    std::optional<int> AmmoPerReload;
    std::optional<std::vector<int>> ReloadVfxIDs;
    std::optional<int> ReloadSfxID;
};

} // namespace game
