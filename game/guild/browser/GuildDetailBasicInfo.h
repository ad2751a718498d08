#pragma once
#include "engine/ui/Button.h"
#include "game/guild/hub/IGuildDatasource.h"

#include <functional>
#include <optional>

namespace game {

struct GuildDetailBasicInfoData {
    std::string guildName;
    std::string guildMaster;
    int guildLevel = 0;
    std::string guildAvatar;
    int guildMemberCurrent = 0;
    int guildMemberMax = 0;
    int guildCurrentExp = 0;        // trophies
    std::optional<int> guildMaxExp; // for the next level; none at the highest
    int guildRank = 0;
};

/// The card on top of a guild's details: who it is and who founded it.
class GuildDetailBasicInfo final : public engine::Component {
public:
    REFLECT(GuildDetailBasicInfo)

    // What its buttons do; which of them show depends on the player's role.
    std::function<void()> onViewInfo, onViewSetting, onLevelUp;

    void SetData(const GuildDetailBasicInfoData& guild, const GuildFounderSocialViewData* founder) {}
    void SetRoleFunction(SdkGuildHelper::GuildRole role) {}
    void ShowButtonLevelUp(bool canLevelUp) {}
};

} // namespace game
