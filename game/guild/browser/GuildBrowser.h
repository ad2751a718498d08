#pragma once
#include "engine/screens/PullToRefresh.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "game/core/CachedData.h"
#include "game/guild/browser/GuildBrowserDetail.h"
#include "game/guild/browser/GuildBrowserItem.h"
#include "game/guild/hub/GuildTabPanel.h"

namespace game {

/// The guild window's tab of all guilds: a ranking of the share platform, searched by name and read page by page, above
/// the details of the chosen guild. The player's own guild stays in sight below the list.
class GuildBrowser final : public GuildTabPanel, public engine::IListSource {
public:
    engine::Ref<engine::Dropdown> dropdownSortBy; // the platform's rankings
    engine::Ref<engine::InputField> inputFilterName;
    engine::Ref<engine::Button> buttonCreateGuild;
    engine::Ref<engine::RecyclingList> guildBrowserScrollView;
    engine::Ref<GuildBrowserItem> itemPrefab, currentGuildItem;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    engine::Ref<ListState> emptyList;
    engine::Ref<GuildBrowserDetail> guildBrowserDetail;
    REFLECT_DERIVED(GuildBrowser, GuildTabPanel, dropdownSortBy, inputFilterName, buttonCreateGuild,
                    guildBrowserScrollView, itemPrefab, currentGuildItem, pullToRefreshBehaviour, emptyList,
                    guildBrowserDetail)

    static constexpr int pageSize = 25;

    void SetDatasource(IGuildDatasource& source) override;
    void Show() override;
    engine::Task<> CatchUp() override { return guildBrowserDetail->CatchUp(); }
    void RefreshData();

    void OnCreated() override;
    void OnFrame() override;

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(guilds.size()); }
    float GetCellViewSize(engine::RecyclingList&, int) override;
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override;
    void OnCellMade(engine::RecyclingList&, engine::ListCell& cell) override;

private:
    struct Search {
        int leaderboard = 0; // its place in `leaderboards`
        std::string name;
    };

    // Loading. Only what was asked for last is shown.
    engine::Task<> LoadFirstPage(Search search, engine::CancelToken replaced);
    engine::Task<GuildScoresDTO> ReadFirstPage(Search search);
    engine::Task<GuildScoresDTO> ReadPage(int page, Search search) const;
    void LoadMore();
    engine::Task<> LoadNextPage(engine::CancelToken replaced);
    int AddPage(const GuildScoresDTO& page);

    engine::Task<> SearchLater(engine::CancelToken replaced);
    void SearchNow();

    engine::Task<GuildViewDataModel> FetchGuildDataAt(int index);
    void SelectAt(int index);
    void Select(std::string guildId, engine::Task<GuildViewDataModel> guild);
    void ReadSelectedAgain();
    void OnCreateGuild();

    std::vector<LeaderboardData> leaderboards;
    std::vector<GuildData> guilds; // of all pages so far
    int guildCount = 0;            // on all pages
    int currentPage = 0;
    Search loaded;   // what these guilds were found by
    Search searched; // differs while others are being read
    std::map<std::string, CachedData<engine::Task<GuildViewDataModel>>> cachedGuilds; // by id
    engine::Task<GuildViewDataModel> ownGuild;
    std::string selectedGuildId;
    engine::Task<> loadingMore;
    engine::CancelSource refreshing, typing;
};

} // namespace game
