#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Lets its object spring up from nothing each time it comes into sight.
class PopInEffect final : public engine::Component {
public:
    float delay = 0;       // seconds
    float seconds = 0.35f; // from nothing to its full size
    REFLECT(PopInEffect, delay, seconds)

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace game
