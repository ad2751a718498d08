#include "game/ui/lookups/SpriteOr.h"

#include "engine/assets/Assets.h"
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

} // namespace game
