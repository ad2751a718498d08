#pragma once
#include "engine/screens/PullToRefresh.h"
#include "game/guild/office/GuildMemberItem.h"

namespace game {

/// The office's tab of members. Its master may kick them, or make one the new master.
class GuildOfficeMemberHolder final : public engine::Component {
public:
    engine::Ref<GuildMemberBrowserScrollView> memberBrowserScrollView;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    REFLECT(GuildOfficeMemberHolder, memberBrowserScrollView, pullToRefreshBehaviour)

    std::function<void()> onRefreshData; // loads the members anew, and shows them

    void ShowMembers(std::vector<GuildMemberViewData> members);
    void RefreshMembers() const {
        if (onRefreshData) onRefreshData();
    }

    void OnCreated() override;

private:
    void OnKickUser(const GuildMemberViewData& member);
    void OnPromoteMaster(const GuildMemberViewData& member);
};

} // namespace game
