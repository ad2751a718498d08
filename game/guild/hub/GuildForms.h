#pragma once
#include "engine/screens/ScreenController.h"

#include <cstdint>
#include <functional>
#include <string>

// What the forms of a guild's founder and master are opened with, and what they hand back. They only check what is
// entered; whoever opens them carries it out. Earnings are percents, prices ETH.

namespace game {

struct CreateGuildForm {
    std::string guildName;
    std::string guildDescription;
    double seatPrice = 0;
    std::string avatar; // a guild icon
    float masterEarning = 0;
    float fractionEarning = 0;
};

struct UpdateGuildForm : CreateGuildForm {
    std::string guildId; // the platform's
};

/// What both forms begin with.
struct GuildFormProperties : engine::WindowProperties {
    std::string avatarCode;
    int guildLevel = 1; // of its icon's frame
    std::string guildName;
    std::string guildDescription;
    double guildMasterEarning = 0;
    double guildFractionOwnerEarnings = 0;
    double guildSeatPrice = 0;
};

struct CreateGuildWindowProperties : GuildFormProperties {
    std::function<void(CreateGuildForm)> onSubmitCreateGuild;
};

struct GuildSettingWindowProperties : GuildFormProperties {
    std::string title = "Guild Setting";
    std::string guildId; // the platform's
    // Name and earnings can be changed so often, and only between these Unix seconds.
    int numberAllowUpdate = 0;
    std::int64_t startAllowUpdateTimestamp = 0;
    std::int64_t endAllowUpdateTimestamp = 0;
    int currentMemberCount = 0; // without the master and who was kicked
    int seatOnSelling = 0;
    std::function<void(UpdateGuildForm)> onSubmitUpdateGuildOnChain;
    std::function<void()> onDisbandGuild;
};

struct GuildInformationWindowProperties : GuildFormProperties {
    std::string guildId; // the platform's
};

} // namespace game
