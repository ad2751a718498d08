#pragma once
#include <string>

namespace engine {
class Image;
}

namespace arena {

/// Puts the sprite of this label on the image once it has loaded, and switches the image on. Without such a sprite
/// nothing changes.
void ShowSprite(engine::Image& image, std::string label);

} // namespace arena
