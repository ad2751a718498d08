#pragma once
#include <string>

namespace game {

/// `name` if an image can show it, as the path of a picture or the name of an icon; else `placeholder`. Logs nothing.
std::string SpriteOr(const std::string& name, const std::string& placeholder);

} // namespace game
