#pragma once
#include "engine/core/Task.h"

#include <string>

namespace engine {
class Image;
}

namespace arena {

/// Puts the sprite of this label on the image, and switches the image on. Without such a sprite nothing changes.
engine::Task<> ShowSprite(engine::Image& image, std::string label);

} // namespace arena
