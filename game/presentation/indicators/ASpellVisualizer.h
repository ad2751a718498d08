#pragma once
#include "engine/core/Component.h"

#include <cstdint>
#include <glm/vec2.hpp>

namespace game {

class AttackableUnit;

/// Shows where the skill that the player is aiming would go.
class ASpellVisualizer : public engine::Component {
public:
    virtual AttackableUnit* Actor() const = 0;
    virtual void ActiveVisualizer(std::uint8_t slot) = 0;
    virtual void VisualizeSpell(const glm::vec2& direction) = 0;
    virtual void VisualizeSpell(std::uint8_t slot, const glm::vec2& direction) = 0;
    virtual void DisableVisualizer() = 0;
    /// The unit returns to its pool.
    virtual void Clear() = 0;

    /// Keeps the marks from turning with the hero.
    void OnLateFrame() override;
};

} // namespace game
