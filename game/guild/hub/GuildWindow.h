#pragma once
#include "game/backend/core/Refresher.h"
#include "game/guild/hub/GuildTabPanel.h"
#include "game/ui/tabs/TabBar.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

namespace game {

struct MenuRequest;
struct UpdateGuildEventData;

struct GuildWindowProperties : BaseMenuWindowProperties {
    GuildWindowProperties() : BaseMenuWindowProperties("Guild") {}
    /// As the share platform and the game server know the player now.
    static engine::Task<std::shared_ptr<GuildWindowProperties>> Fetch();

    bool isInGuild = false; // on the platform, where who was kicked stays until the seat is gone
    bool isBanned = false;  // kicked
};

/// The guild's hub: all guilds, and the player's own profile, office and history.
class GuildWindow final : public BaseMainMenuWindow<GuildWindowProperties>, public IGuildDatasource {
public:
    enum class TabName { Undefined = -1, Leaderboard, Profile, Office, History };

    engine::Ref<TabBar> tabBar;
    TabBar::Tabs notInGuildTabs, inGuildTabs; // without a guild only the first ones
    engine::Ref<GuildTabPanel> guildBrowser, guildUserProfile, guildOffice, guildHistory;
    REFLECT_DERIVED(GuildWindow, WindowScreen, tabBar, notInGuildTabs, inGuildTabs, guildBrowser, guildUserProfile,
                    guildOffice, guildHistory)

    static engine::Task<> Open(MenuRequest request);

    void OnCreated() override;
    void AddListeners() override;
    void OnSetProperties(GuildWindowProperties& props) override;

    void OnTabSelect(int index);
    /// Asks anew who the player is among guilds, and shows the tab again.
    engine::Task<> Refresh();

    engine::Task<GuildViewDataModel> GetMyGuildData() override;
    engine::Task<GuildOfficeDetailData> GetMyGuildDetailData() override;
    engine::Task<GuildUserProfileDetailDataModel> GetUserProfile() override;
    engine::Task<std::vector<GuildMemberViewData>> GetGuildMembers(std::string guildId, bool isInThisGuild) override;
    bool IsInGuild() const override { return Properties().isInGuild; }
    bool HasSeatOnSale() const override;
    engine::Task<bool> CheckAndShowKickedUser() override;

private:
    void OnUpdateGuild(const UpdateGuildEventData& change);
    engine::Task<> DoShowKickedGuildUI();
    /// Reads the player's guild anew; none without one.
    engine::Task<std::shared_ptr<MyGuildData>> FetchMyGuild();
    void SetStanding(const GuildWindowProperties& standing);
    const TabBar::Tabs& Tabs() const;
    void ShowTab(TabName tab);
    engine::Task<> OpenPanel(TabName tab, engine::CancelToken latest);
    std::array<engine::Ref<GuildTabPanel>, 4> Panels() const;
    /// Others act, too: they ask to join, answer, or make somebody else the master.
    engine::Task<> FollowOthers();
    engine::Task<> CatchUp();

    TabName selectingTab = TabName::Undefined; // kept while the window is closed
    TabName shownTab = TabName::Undefined;     // differs while it is checked whether the player may see the other one
    engine::CancelSource opening, refreshing;
    Refresher refresher{*this, [this] { return Refresh(); }, Refresher::OnFailure::Log};
};

} // namespace game
