#pragma once
#include "engine/ui/Sprite.h"

#include <string>

namespace game {

/// `name` if an image can show it, as the path of a picture or the name of an icon; else `placeholder`.
inline std::string SpriteOr(const std::string& name, const std::string& placeholder) {
    const bool isIcon = !name.empty() && name.find('/') == std::string::npos;
    return isIcon || (engine::sprites->find && engine::sprites->find(name)) ? name : placeholder;
}

} // namespace game
