#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Lets its object swell and shrink gently, so that players look there.
class PulseEffect final : public engine::Component {
public:
    float size = 1.03f;   // at its largest
    float seconds = 0.9f; // until then
    REFLECT(PulseEffect, size, seconds)

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace game
