#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// Base of the skills that throw projectiles straight up. Those of the latest cast vanish when the fight is won.
class LobbingSkill : public Skill {
protected:
    std::vector<engine::Ref<SpellProjectile>> projectiles; // of the latest cast

private:
    void AddListeners() override;
    /// Shows nothing: each lob marks its own landing.
    void UpdateRangeIndicator(float deltaTime) override {}
    void ClearProjectiles();
};

} // namespace game
