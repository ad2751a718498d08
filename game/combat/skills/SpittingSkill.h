#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// A skill that scatters its projectiles: each leaves within the row's recoil of the aim, and comes down at a random
/// fraction of the cast range. A volley that has begun outlasts the cast.
class SpittingSkill : public Skill {
public:
    engine::Task<> LaunchProjectiles() override;

protected:
    virtual ProjectileTask CreateSpitBlobAsync(ProjectileData row, float recoil, int ricochets);
};

} // namespace game
