#pragma once
#include "engine/core/Destroyable.h"

#include <glm/vec3.hpp>
#include <vector>

namespace game {

class AttackableUnit;

/// One cast of a spell. The spell and the projectiles of that cast share it through a `std::shared_ptr`.
struct CastInfo {
    glm::vec3 TargetPosition{};
    engine::Ref<AttackableUnit> Target{}; // may be none
    engine::Ref<AttackableUnit> From{};
    glm::vec3 CastDirection{};
    float Damage = 0;                                       // of each hit, before defence
    std::vector<int> AffectBuffs{};                         // rows of `SpellBuffAddDatas`
    bool DontApplyElectroEffect = false;                    // its projectiles start no chain lightning
    std::vector<engine::Ref<AttackableUnit>> PerkTargets{}; // each has had the one chance that an attack gives perks
};

} // namespace game
