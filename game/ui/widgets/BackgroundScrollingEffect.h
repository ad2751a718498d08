#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/ui/Image.h"

#include <glm/vec2.hpp>

namespace game {

/// Lets the picture on its object pass by without end.
class BackgroundScrollingEffect final : public engine::Component {
public:
    glm::vec2 moveDirection{0}; // of the part that is seen: picture sizes a second, y up
    REFLECT(BackgroundScrollingEffect, moveDirection)

    void OnStarted() override { rawImage = GetComponent<engine::RawPicture>(); }
    void OnFrame() override;

private:
    engine::Ref<engine::RawPicture> rawImage;
};

} // namespace game
