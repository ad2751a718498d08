#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"

#include <glm/vec3.hpp>

namespace game {

/// Keeps its object turning: rays behind prizes, waiting signs.
class BackgroundRotateEffect final : public engine::Component {
public:
    glm::vec3 direction{0}; // degrees a second about each axis
    REFLECT(BackgroundRotateEffect, direction)

    void OnFrame() override;
};

} // namespace game
