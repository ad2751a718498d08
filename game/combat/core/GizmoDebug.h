#pragma once
#include "engine/core/Component.h"
#include "engine/draw/ColorFields.h"

namespace game {

/// Marks a place in a template for its author. In play it removes itself.
class GizmoDebug : public engine::Component {
public:
    engine::Color drawColor;
    REFLECT(GizmoDebug, drawColor)

    void OnStarted() override { engine::Destroy(this); }
};

} // namespace game
