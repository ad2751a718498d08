#pragma once
#include "engine/ui/UiGroup.h"
#include "game/guild/hub/GuildTabPanel.h"
#include "game/guild/office/GuildOfficeDetail.h"
#include "game/guild/office/GuildOfficeMemberHolder.h"
#include "game/guild/office/JoinRequestHolder.h"
#include "game/ui/tabs/TabBar.h"

namespace game {

/// The guild window's tab of the player's own guild: what it is, its members, and for the master who wants to join.
class GuildOffice final : public GuildTabPanel {
public:
    engine::Ref<StaticTabBar> tabBar; // members and requests; only the master has it
    engine::Ref<engine::UiGroup> contentHolder;
    engine::Ref<GuildOfficeDetail> guildOfficeDetail;
    engine::Ref<GuildOfficeMemberHolder> guildOfficeMemberHolder;
    engine::Ref<JoinRequestHolder> guildJoinRequestHolder;
    engine::Ref<engine::Text> textMemberCount;
    std::string textMemberCountFormat = "{0}/{1} Members";
    engine::Ref<engine::Button> buttonChat;
    engine::Ref<ListState> state; // until the guild was loaded once
    REFLECT_DERIVED(GuildOffice, GuildTabPanel, tabBar, contentHolder, guildOfficeDetail, guildOfficeMemberHolder,
                    guildJoinRequestHolder, textMemberCount, textMemberCountFormat, buttonChat, state)

    void Show() override;
    engine::Task<> CatchUp() override;

    void OnCreated() override;

private:
    enum TabIndex { Members, JoinRequests };

    engine::Task<> OpenOffice(engine::CancelToken latest);
    engine::Task<> LoadGuild(engine::CancelToken latest);
    /// With the mark of who sells the seat.
    engine::Task<std::vector<GuildMemberViewData>> LoadMembers();
    engine::Task<> ReloadAfterAction();
    engine::Task<> OnTabSelect(int index, engine::CancelToken latest);
    static bool IsMaster();
    /// Who is no master has only the members.
    void ShowTab(int index);
    void ShowContent(bool isShown);
    engine::Task<> OnChatClicked();

    std::optional<GuildOfficeDetailData> currentGuildData; // none before the first one
    std::ptrdiff_t kickedMembers = 0;                      // who still hold a seat
    int currentSelectedTab = Members;
    engine::CancelSource opening, switching;
};

} // namespace game
