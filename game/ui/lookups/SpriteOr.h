#pragma once
#include <memory>
#include <string>

namespace engine {
struct Sprite;
}

namespace game {

/// `name` if an image can show it, as the path of a picture or the name of an icon; else `placeholder`. Logs nothing.
std::string SpriteOr(const std::string& name, const std::string& placeholder);

/// A large picture, which is painted now if it isn't there. Who doesn't hold it lets it go when memory is short and no
/// screen shows it. Throws `engine::MissingAsset`.
std::shared_ptr<const engine::Sprite> PaintedSprite(const std::string& path);

} // namespace game
