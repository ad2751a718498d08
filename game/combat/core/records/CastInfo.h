#pragma once
#include "engine/core/Destroyable.h"

#include <algorithm>
#include <glm/vec3.hpp>
#include <utility>
#include <vector>

namespace game {

class AttackableUnit;

/// One cast of a spell. The spell and the projectiles of that cast share it through a `std::shared_ptr`.
struct CastInfo {
    glm::vec3 TargetPosition{};
    engine::Ref<AttackableUnit> Target{}; // may be none
    engine::Ref<AttackableUnit> From{};
    glm::vec3 CastDirection{};
    float Damage = 0;                    // of each hit, before defence
    std::vector<int> AffectBuffs{};      // rows of `SpellBuffAddDatas`
    bool DontApplyElectroEffect = false; // its projectiles start no chain lightning

    /// False when the asker has had its chance at this unit. The pellets of a shot share a cast, so "one shot in five"
    /// must ask here before it draws.
    bool TakeChance(const void* asker, const engine::Ref<AttackableUnit>& unit);

    std::vector<std::pair<const void*, engine::Ref<AttackableUnit>>> TakenChances{};
};

inline bool CastInfo::TakeChance(const void* asker, const engine::Ref<AttackableUnit>& unit) {
    const std::pair chance(asker, unit);
    if (std::ranges::find(TakenChances, chance) != TakenChances.end()) return false;
    TakenChances.push_back(chance);
    return true;
}

} // namespace game
