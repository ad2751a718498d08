#include "game/ui/lookups/SpriteOr.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Catalogue.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Sprite.h"

namespace game {

std::string SpriteOr(const std::string& name, const std::string& placeholder) {
    if (name.empty()) return placeholder;
    const bool isIcon = name.find('/') == std::string::npos;
    if (isIcon) return name;
    // The picture is held until the sprites keep it, so that it is painted only once.
    const auto picture = engine::Assets::TryLoad<engine::Picture>(name);
    return picture && engine::sprites->find(name) ? name : placeholder;
}

std::shared_ptr<const engine::Sprite> PaintedSprite(const std::string& path) {
    if (auto sprite = engine::sprites->find(path)) return sprite;
    throw engine::MissingAsset("Asset not found, path: " + path);
}

} // namespace game
