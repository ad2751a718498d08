#pragma once
#include "game/meta/events/rankings/PersonalBoards.h"
#include "game/ui/tabs/TabBar.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

namespace game {

struct PersonalLeaderboardWindowProperties : BaseMenuWindowProperties {
    PersonalLeaderboardWindowProperties() : BaseMenuWindowProperties("Leaderboard") {
        ShouldHeaderBarShowCurrencyButtons = ShouldHeaderBarShowOptionButtons = false;
    }
};

/// The rankings by campaign and by hero, below the player who was tapped. Opens on the tab that it was left on.
class PersonalLeaderboardWindow final : public BaseMainMenuWindow<PersonalLeaderboardWindowProperties> {
public:
    enum class Tab : std::int32_t { Campaign, Hero, HeroNFT, PetNFT, Achivement }; // only the first two have a board

    engine::Ref<UserInfoViewPanel> userInfoViewPanel;
    engine::Ref<TabBar> tabBar;
    engine::Ref<BaseLeaderboardView> leaderboardCampaign, leaderboardHero;
    engine::Ref<ListState> state; // until a board has come
    REFLECT_DERIVED(PersonalLeaderboardWindow, WindowScreen, userInfoViewPanel, tabBar, leaderboardCampaign,
                    leaderboardHero, state)

    void AddListeners() override;
    void OnSetProperties(PersonalLeaderboardWindowProperties&) override;

private:
    void InitShowUserInfo();
    void OnSelectTab(int tab);
    engine::Task<> OpenTab(Tab tab, engine::CancelToken cancel);
    void ShowFailure();
    BaseLeaderboardView& BoardOf(Tab tab) { return tab == Tab::Hero ? *leaderboardHero : *leaderboardCampaign; }

    Tab currentTab = Tab::Campaign;
    std::optional<Tab> shownTab;
    engine::CancelSource tabLoads; // the last one counts
};

} // namespace game
