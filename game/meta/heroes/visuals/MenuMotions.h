#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/ui/PointerEvents.h"

#include <cstdint>

namespace game {

/// Turns a model by one step in each frame in which a finger drags across this object, however far it goes.
class RotateCharacter : public engine::Component, public engine::IDrag {
public:
    engine::Ref<engine::SceneObject> targetRotate;
    glm::vec3 axis{0};
    float speed = 0; // degrees a step
    REFLECT(RotateCharacter, targetRotate, axis, speed)

    void OnEnabled() override;
    void OnDrag(const engine::Pointer& pointer) override;

private:
    std::uint64_t lastTurn = 0; // the frame
};

/// Spins its object for ever.
class AutoRotate : public engine::Component {
public:
    glm::vec3 axis{0};
    float speed = 0; // degrees in a tenth of a second
    REFLECT(AutoRotate, axis, speed)

    void OnEnabled() override;
    void OnDisabled() override;
};

/// Pulses its object for ever, also while the game is paused.
class AutoScale : public engine::Component {
public:
    glm::vec3 startScale{1}, endScale{1.1f};
    float duration = 0.2f; // seconds each way
    REFLECT(AutoScale, startScale, endScale, duration)

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace game
