#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"

#include <glm/vec2.hpp>

namespace game {

class AttackableUnit;
struct CharacterDieParameters;

/// The arrow under the player's hero that shows where the movement stick points.
class LocalMoveDirectIndicator : public engine::Component {
public:
    engine::Ref<AttackableUnit> actor;
    engine::Ref<engine::SceneObject> vfxDirection; // the arrow
    float vfxDirectionPositionLerpSpeed = 20;      // fraction of the remaining turn, per second
    REFLECT(LocalMoveDirectIndicator, actor, vfxDirection, vfxDirectionPositionLerpSpeed)

    void OnCreated() override;
    void OnEnabled() override { Hide(); }

private:
    void OnMovementInputHold(glm::vec2 direction);
    void OnCharacterDie(const CharacterDieParameters& death);
    void Hide() { vfxDirection->SetActive(false); }
};

} // namespace game
