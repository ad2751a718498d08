/*
 * Joins the folder of an atlas and a name to the path of a sprite, and returns that path whether
 * or not the sprite is found.
 */
#include "game/ui/lookups/ControllerSprite.h"

#include "engine/core/Log.h"
#include "engine/ui/Sprite.h"

#include <fmt/format.h>

namespace game {
namespace {

std::string_view FolderOf(AtlasType atlas) {
    switch (atlas) {
    case AtlasType::MainAtlas: return "Atlas/";
    }
    // Reached only by a number that is no `AtlasType`; the name then stands without a folder.
    return {};
}

} // namespace

std::string ControllerSprite::Get(std::string_view name, AtlasType atlas) {
    std::string path = fmt::format("{}{}", FolderOf(atlas), name);
    if (!engine::sprites->find(path)) {
        engine::Log::Warning("Sprite {} not found in atlas {}", name, engine::EnumName(atlas));
    }
    return path;
}

// `GetItemResourceBg(3)` asks for "item_bg_3" and so gets "Atlas/item_bg_3".
std::string ControllerSprite::GetNumbered(std::string_view family, int number) {
    return Get(fmt::format("{}_{}", family, number));
}

} // namespace game
