#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Task.h"
#include "engine/models/Figure.h"

namespace game {

/// Leaves fading copies of a figure behind. Each is a copy of its own object, which also carries an `Afterimage`.
class AfterimageEmitter final : public engine::Component {
public:
    engine::Ref<engine::Figure> skin; // without one by its first frame, it switches itself off
    bool emit = false;
    float coolDown = 0.1f; // seconds between two copies
    REFLECT(AfterimageEmitter, skin, emit, coolDown)

    void OnStarted() override;
    void OnFrame() override;

private:
    /// Shows the figure's present pose, and destroys its object when that has faded.
    engine::Task<> EmitMesh();

    float interval = 0; // seconds until the next copy
};

} // namespace game
