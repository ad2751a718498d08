#pragma once
#include "engine/screens/PullToRefresh.h"
#include "engine/ui/Toggle.h"
#include "game/guild/seasons/GuildSeasonRows.h"
#include "game/ui/lists/ScrollRows.h"
#include "game/widgets/cells/PaginationHolder.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// A ranking of the current season, one page at a time. It keeps its page while the window is open.
template <class Record, class Row>
class GuildSeasonBoard : public ScrollRowBasePanel<Record, Row> {
public:
    int limit = 20; // rows on a page
    engine::Ref<PaginationHolder> pagination;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    engine::Ref<ListState> state;
    using ScrollPanel = ScrollRowBasePanel<Record, Row>;
    REFLECT_DERIVED(GuildSeasonBoard, ScrollPanel, limit, pagination, pullToRefreshBehaviour, state)

    void OnCreated() override {
        pagination->onSelectIndex = [this](int page) { ShowPage(page); };
        pullToRefreshBehaviour->onRefreshWithSign.Add(this, [this](float sign) {
            if (sign >= 0) this->InitData();
        });
        state->btnRetry->onClick.Add(this, [this] { this->InitData(); });
    }

protected:
    void ShowPage(int page) {
        currentPage = page;
        this->InitData();
    }
    /// For `LoadData`, with the number of rows on all pages.
    void ShowPages(int rowCount, bool isEmpty) {
        const int pageCount = (rowCount + limit - 1) / limit;
        firstRank = (currentPage - 1) * limit + 1;
        pagination->GetObject().SetActive(pageCount > 0 && !isEmpty);
        if (pageCount > 0) pagination->SetData(std::min(currentPage, pageCount), pageCount);
        isEmpty ? state->ShowEmpty("Nobody is ranked yet") : state->Hide();
    }
    void ShowFailure() {
        this->ListData.clear();
        this->ReloadScroll();
        state->ShowFailed();
    }

    int currentPage = 1;
    int firstRank = 1; // on the page that is shown
};

/// What players have done for their guilds, by a board for each kind of deed.
class ActivityGuildSeasonPanel final : public GuildSeasonBoard<ActivityUserData, ItemUIRowGuildActivity> {
public:
    engine::Ref<engine::SceneObject> tabHolder; // its toggles are named like the server's boards
    engine::Ref<ItemUIRowGuildActivity> myRank;
    REFLECT_DERIVED(ActivityGuildSeasonPanel, GuildSeasonBoard, tabHolder, myRank)

    void OnCreated() override;

protected:
    engine::Task<std::vector<ActivityUserData>> LoadData(engine::CancelToken cancel) override;
    void FillRow(ItemUIRowGuildActivity& row, int index) override;
    void OnLoadFailed(const std::exception& error) override;

private:
    std::string currentTab;
};

/// The season's leaderboard of guilds.
class LeaderboardGuildSeasonPanel final : public GuildSeasonBoard<GuildScoreData, ItemUIRowGuildSeason> {
public:
    REFLECT_DERIVED(LeaderboardGuildSeasonPanel, GuildSeasonBoard)

protected:
    engine::Task<std::vector<GuildScoreData>> LoadData(engine::CancelToken cancel) override;
    void FillRow(ItemUIRowGuildSeason& row, int index) override;
    void OnLoadFailed(const std::exception& error) override;
};

} // namespace game
