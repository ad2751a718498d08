#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"

namespace game {

class ExitGate;

/// Shows that a gate has opened: its doors swing towards the player, and the way beyond lights up.
class GateDoors : public engine::Component {
public:
    engine::Ref<ExitGate> gate;
    engine::Ref<engine::SceneObject> leftHinge, rightHinge;
    engine::Ref<engine::SceneObject> whileOpen; // switched off in the template
    REFLECT(GateDoors, gate, leftHinge, rightHinge, whileOpen)

    void OnFrame() override;

private:
    float openShare = 0;
};

} // namespace game
