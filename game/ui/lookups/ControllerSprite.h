#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

enum class AtlasType : std::int32_t { MainAtlas };
REFLECT_ENUM(AtlasType, MainAtlas)

/// Finds icons by what they stand for. They are described in `assets/content/`, in the folder "Atlas". A missing one is
/// logged and shows as a question mark.
///
///     image->sprite = ControllerSprite::GetResourceIcon(401001);
class ControllerSprite {
public:
    static std::string Get(std::string_view name, AtlasType atlas = AtlasType::MainAtlas);

    static std::string GetResourceIcon(int itemId) { return Get(std::to_string(itemId)); }
    static std::string GetItemResourceBg(int rarity) { return GetNumbered("item_bg", rarity); }
    static std::string GetStatIcon(int statType) { return GetNumbered("icon_stat", statType); }
    static std::string GetPassiveSkillIcon(int id) { return GetNumbered("skill_passive", id); }
    static std::string GetGuildIcon(std::string_view symbol) { return Get(symbol); }
    static std::string GetGuildIconFrame(int id) { return GetNumbered("guild_frame", id); }
    static std::string GetHeroAvatar(std::string_view path, int characterId) { return GetNumbered(path, characterId); }

private:
    static std::string GetNumbered(std::string_view family, int number);
};

} // namespace game
