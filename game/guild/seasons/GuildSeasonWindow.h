#pragma once
#include "engine/ui/Toggle.h"
#include "engine/ui/UiGroup.h"
#include "game/guild/seasons/GuildSeasonBoards.h"
#include "game/guild/seasons/GuildSeasonWindowProperties.h"
#include "game/ui/panels/APanel.h"
#include "game/ui/widgets/Countdown.h"

namespace game {

struct GuildBossRewardData;
struct RemoteConfigGuildRewardData;

/// The prize pool with the time left, or the way to the results of a season that has ended.
class OverviewGuildSeasonPanel final : public APanel {
public:
    engine::Ref<engine::Text> txtSeasonEndIn, txtToken, txtTime, txtDescription, txtEndSeason;
    engine::Ref<engine::Button> btnEndSeason, btnGuide;
    engine::Ref<engine::SceneObject> objBarTime;
    std::vector<float> arrFontSizeWelcome; // of the prize pool, and of a pre-season's welcome
    REFLECT_DERIVED(OverviewGuildSeasonPanel, APanel, txtSeasonEndIn, txtToken, txtTime, txtDescription, txtEndSeason,
                    btnEndSeason, btnGuide, objBarTime, arrFontSizeWelcome)

    void OpenWithParam(bool isEndSeason);
    void Close() override;

    void OnCreated() override;

private:
    void ShowSeason();
    void StartCountdown(std::int64_t end);
    void OnClickEndSeason();

    bool isEnded = false;
    std::string _seasonName;
    Countdown timeLeft{*this};
};

/// What a prize's turns can summon.
class SeeNftInfoGuildSeasonPanel final : public APanel {
public:
    engine::Ref<engine::Text> txtValue, txtDes;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(SeeNftInfoGuildSeasonPanel, APanel, txtValue, txtDes, btnClose)

    void OpenWithParam(int turns);

    void OnCreated() override;
};

/// What one rank of the season wins.
class ItemUIRewardGuildSeason final : public engine::Component {
public:
    bool autoInit = false; // shows the rank of its layout
    int pos = 0;
    engine::Ref<engine::Text> txtToken, txtRankPos;
    engine::Ref<engine::Button> btnInfo;
    engine::Ref<engine::SceneObject> objMoney, rewards; // one of the two is shown
    REFLECT(ItemUIRewardGuildSeason, autoInit, pos, txtToken, txtRankPos, btnInfo, objMoney, rewards)

    std::function<void(int turns)> OnSeeInfoReward;

    void LoadData(const RemoteConfigGuildRewardData& reward);
    void ShowGoods(int rank, const GuildBossRewardData& prize);

    void OnCreated() override;

private:
    void ShowRank(int rank);

    int _valueReward = 0; // summon turns
};

/// The table of prizes: those that the season gives in goods of the game, or else the operators' for its first page.
class RewardGuildSeasonPanel final : public APanel {
public:
    std::vector<engine::Ref<engine::SceneObject>> pages;
    std::vector<engine::Ref<engine::Toggle>> listToggle; // one for each page
    engine::Ref<engine::Button> btnNextPage, btnPreviousPage;
    engine::Ref<SeeNftInfoGuildSeasonPanel> panelSeeInfoReward;
    int _maxPage = 2; // that the two buttons turn through
    REFLECT_DERIVED(RewardGuildSeasonPanel, APanel, pages, listToggle, btnNextPage, btnPreviousPage, panelSeeInfoReward,
                    _maxPage)

    void OnClickPage(int page);
    void Open() override;

    void OnCreated() override;

private:
    void ShowOperatorsPrizes();
    void ShowSeasonsPrizes(const std::vector<GuildBossRewardData>& prizes);
    void OnChangeTab(int page);

    int _currentPage = 0;
};

/// The guilds' season: overview, prizes, the guilds' leaderboard and the players' boards. Until the prizes begin, only
/// the overview is open.
class GuildSeasonWindow final : public engine::WindowController<GuildSeasonWindowProperties> {
public:
    engine::Ref<engine::Text> txtTitle;
    std::vector<engine::Ref<engine::Toggle>> listToggleTab; // in the order of the panels
    engine::Ref<engine::SceneObject> objLock;
    engine::Ref<engine::UiGroup> canvasLock;
    engine::Ref<OverviewGuildSeasonPanel> panelOverview;
    engine::Ref<RewardGuildSeasonPanel> panelRewardInfo;
    engine::Ref<LeaderboardGuildSeasonPanel> panelLeaderboard;
    engine::Ref<ActivityGuildSeasonPanel> panelActivity;
    engine::Ref<engine::Button> btnGuide, btnClose;
    REFLECT_DERIVED(GuildSeasonWindow, WindowScreen, txtTitle, listToggleTab, objLock, canvasLock, panelOverview,
                    panelRewardInfo, panelLeaderboard, panelActivity, btnGuide, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OnChangeTab(int tab);
};

/// How the season works.
class GuideGuildSeasonWindow final : public engine::WindowController<> {
public:
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(GuideGuildSeasonWindow, WindowScreen, btnClose)

    void AddListeners() override { btnClose->onClick.Add(this, &GuideGuildSeasonWindow::UI_Close); }
};

} // namespace game
