#pragma once
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <cstdint>
#include <string>

namespace game {

struct GuildRentNftWindowProperties : BaseMenuWindowProperties {
    GuildRentNftWindowProperties();

    std::string guildId;
};

struct GuildRentLeaseNftHeroPopupProperties : engine::WindowProperties {
    std::string title;
    std::string heroAvatar;
    int heroLevel = 0;
    std::string heroName;
    int heroStars = 0;
    int days = 0;
    int cost = 0;
    std::int64_t rentRemainTime = 0; // seconds
    std::int64_t rentDuration = 0;   // seconds
};

struct GuildLeaseNftPopupProperties : engine::WindowProperties {};

} // namespace game
