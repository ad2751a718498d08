/*
 * Lists guilds page by page, searches them by name and hands the chosen one to the detail panel.
 * RefreshData starts a new list: LoadFirstPage replaces `guilds` and selects the first row, and
 * LoadMore appends further pages. Cells refer to `guilds` by index, so the list has to be told of
 * each change to that vector right away. `searched` holds what was asked for last and `loaded`
 * what the rows came from. Tokens of `refreshing` make the answers to replaced requests go unused.
 */
#include "game/guild/browser/GuildBrowser.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Droppable.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/guild/hub/GuildForms.h"
#include "game/guild/hub/WalletAction.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr double typingPause = 0.5; // seconds without another letter after which the name is searched
constexpr std::chrono::minutes rowLifeTime{1};

// Starts its four requests before it waits for the first, so they run side by side. Without the
// game server's record the whole detail fails, as the panel reads it unchecked; without an answer
// about the join request that field just stays unset.
Task<GuildBrowserDetailData> FetchGuildDetail(std::string guildId, Task<GuildViewDataModel> row) {
    const auto joinRequest = Droppable(APIManager::Data().GuildViewModel->GetJoinGuildRequestStatus(guildId));
    const auto fractionsSold = Droppable(SdkGuildHelper::GetTotalSharesOfGuild(guildId));
    const auto sharePrice = Droppable(SdkGuildHelper::GetGuildSharePrice(guildId, 1, true));
    const auto record = Droppable(SdkGuildHelper::GetGameServerGuildInfo(guildId, true));
    GuildBrowserDetailData detail{.guild = co_await row};
    detail.gameServerGuildInfo = co_await record;
    if (!detail.gameServerGuildInfo) throw std::runtime_error("The game server doesn't know guild " + guildId);
    if (const auto answer = co_await joinRequest) detail.joinRequest = answer->state;
    detail.totalFractionSold = co_await fractionsSold;
    detail.sharePrice = co_await sharePrice;
    co_return detail;
}

Task<> FoundGuild(CreateGuildForm form) {
    const GuildInfoMetadata metadata{.description = form.guildDescription, .avatar = form.avatar, .level = 1};
    // Capturing by reference works here because `form` and `metadata` live in this coroutine,
    // which waits until the call is over.
    const bool isFounded = co_await SignedByWallet([&](CancelToken cancel) {
        return SdkGuildHelper::CreateGuild(form.guildName, form.seatPrice, Json::From(metadata), form.masterEarning,
                                           form.fractionEarning, cancel);
    });
    if (isFounded) PostGuildUpdate(UpdateGuildEventData::CREATE_GUILD);
}

} // namespace

void GuildBrowser::OnCreated() {
    guildBrowserDetail->Hide(); // its buttons need a guild, and the list may fail to load
    guildBrowserScrollView->SetSource(*this);
    dropdownSortBy->onValueChanged.Add(this, &GuildBrowser::RefreshData);
    // Each change of the text restarts `typing`, which replaces the wait begun by the letter
    // before, so a name typed quickly is searched once.
    inputFilterName->onValueChanged.Add(this, [this] { Start(SearchLater(typing.Restart())); });
    inputFilterName->onEndEdit.Add(this, &GuildBrowser::SearchNow);
    buttonCreateGuild->onClick.Add(this, &GuildBrowser::OnCreateGuild);
    currentGuildItem->onSelect.Add(this, [this] { Select(SdkGuildHelper::GetMyGuildId(), ownGuild); });
    emptyList->btnRetry->onClick.Add(this, &GuildBrowser::RefreshData);
    guildBrowserDetail->onRefreshView.Add(this, &GuildBrowser::ReadSelectedAgain);
    pullToRefreshBehaviour->onRefreshWithSign.Add(this, [this](float sign) { sign > 0 ? RefreshData() : LoadMore(); });
}

void GuildBrowser::SetDatasource(IGuildDatasource& source) {
    GuildTabPanel::SetDatasource(source);
    guildBrowserDetail->SetDatasource(source);
}

void GuildBrowser::Show() {
    GuildTabPanel::Show();
    const bool isInGuild = Datasource().IsInGuild();
    buttonCreateGuild->GetObject().SetActive(!isInGuild && !Datasource().HasSeatOnSale());
    // Read anew each time the tab is shown, and kept for the row below the list and for selecting
    // it.
    if (isInGuild) {
        ownGuild = Datasource().GetMyGuildData();
        currentGuildItem->ApplyData(ownGuild);
    }
    RefreshData();
}

/// The own guild lies below the list unless its row is in sight.
void GuildBrowser::OnFrame() {
    const std::string ownId = Datasource().IsInGuild() ? SdkGuildHelper::GetMyGuildId() : "";
    const bool isInSight = std::ranges::any_of(guildBrowserScrollView->CellsInSight(), [&](const ListCell* cell) {
        return guilds[cell->Index()]._id == ownId;
    });
    currentGuildItem->GetObject().SetActive(!ownId.empty() && !isInSight);
}

// Loading

void GuildBrowser::RefreshData() {
    if (!quorrentTech->IsLoggedIn()) return emptyList->ShowLocked("Connect your Kovex ID to see the guilds");
    // An empty task isn't running, so a page still being read for the old list can't keep LoadMore
    // from serving the new one.
    loadingMore = {};
    // Noted before the answer arrives, so that SearchNow doesn't ask a second time for a name that
    // is already being read.
    searched = {dropdownSortBy->Value(), inputFilterName->GetText()};
    Start(LoadFirstPage(searched, refreshing.Restart()));
}

// The old rows stay until the new page is there. A failure puts `searched` back to `loaded`, so
// the same name can be tried again: if "ab" is shown and "abc" fails, ending the edit on "abc"
// searches once more. The failure of a replaced request is passed over in silence.
Task<> GuildBrowser::LoadFirstPage(Search search, CancelToken replaced) {
    if (guilds.empty()) emptyList->ShowLoading();
    const auto page = co_await Reported(ReadFirstPage(search), [&](const std::exception& failure) {
        if (replaced.IsCancelled()) return;
        searched = loaded;
        if (guilds.empty()) emptyList->ShowFailed("The guilds can't be shown");
        ExtensionException::ShowException(failure);
    });
    if (!page || replaced.IsCancelled()) co_return;

    loaded = search;
    guilds.clear();
    cachedGuilds.clear();
    currentPage = 1;
    AddPage(*page);
    guildBrowserScrollView->ReloadData();
    emptyList->Hide();
    if (guilds.empty())
        emptyList->ShowEmpty(search.name.empty() ? "There are no guilds yet" : "No guild has this name");
    // With no guilds this clears the selection and hides the details.
    SelectAt(0);
}

Task<GuildScoresDTO> GuildBrowser::ReadFirstPage(Search search) {
    ApiLoading loading;
    // The rankings are read once and kept; if that fails they stay empty and the next refresh asks
    // again.
    if (leaderboards.empty()) {
        leaderboards = co_await SdkGuildHelper::GetGuildListLeaderboard();
        dropdownSortBy->options.clear();
        for (const LeaderboardData& leaderboard : leaderboards) dropdownSortBy->options.push_back(leaderboard.name);
        // Set silently, since onValueChanged would call RefreshData in the middle of this load.
        dropdownSortBy->SetValueSilently(0);
    }
    co_return co_await ReadPage(1, search);
}

Task<GuildScoresDTO> GuildBrowser::ReadPage(int page, Search search) const {
    // Without rankings the page is empty; `at` would throw below.
    if (leaderboards.empty()) co_return GuildScoresDTO{};
    co_return co_await SdkGuildHelper::GetLeaderboard(leaderboards.at(search.leaderboard)._id, page, pageSize,
                                                      search.name);
}

void GuildBrowser::LoadMore() {
    if (loadingMore.IsRunning() || std::ssize(guilds) >= guildCount) return;
    // Uses the current token instead of restarting, so a further page doesn't replace the list it
    // belongs to, while a refresh does replace the page.
    loadingMore = LoadNextPage(refreshing.Token());
    Start(Shown(loadingMore));
}

Task<> GuildBrowser::LoadNextPage(CancelToken replaced) {
    ApiLoading loading;
    // Asks by `loaded`, not `searched`, so the page continues the rows on display. `currentPage`
    // moves on only after a page with content, so a failed one is asked for again.
    const GuildScoresDTO page = co_await ReadPage(currentPage + 1, loaded);
    if (page.data.empty() || replaced.IsCancelled()) co_return;
    currentPage++;
    const int added = AddPage(page);
    // The number of cells already includes the new guilds. With 25 rows and 24 added it is 49, and
    // 49 - 24 = 25 is where the new cells begin.
    guildBrowserScrollView->InsertCells(GetNumberOfCells(*guildBrowserScrollView) - added, added);
}

/// How many guilds it has brought. Pages overlap when the ranking has changed in between.
int GuildBrowser::AddPage(const GuildScoresDTO& page) {
    const auto known = std::ssize(guilds);
    for (const GuildScoreData& score : page.data) {
        // Scores without a guild are left out, and so are guilds already listed, including those
        // added earlier from this same page.
        if (score.guild && std::ranges::count(guilds, score.guild->_id, &GuildData::_id) == 0) {
            guilds.push_back(*score.guild);
        }
    }
    guildCount = page.count;
    return static_cast<int>(std::ssize(guilds) - known);
}

// Searching

Task<> GuildBrowser::SearchLater(CancelToken replaced) {
    co_await Delay(typingPause, TimeKind::Scaled, replaced);
    SearchNow();
}

// Ends a pending wait, so leaving the field and the pause after typing don't both search. Text
// equal to the last search asks for nothing.
void GuildBrowser::SearchNow() {
    typing.Cancel();
    if (inputFilterName->GetText() != searched.name) RefreshData();
}

// Rows

float GuildBrowser::GetCellViewSize(RecyclingList&, int) {
    return itemPrefab->GetObject().rect->Height();
}

ListCell& GuildBrowser::GetCellView(RecyclingList& list, int index, int) {
    GuildBrowserItem& row = list.TakeCell(*itemPrefab);
    row.ApplyData(FetchGuildDataAt(index));
    row.ActiveHighlight(guilds[index]._id == selectedGuildId);
    // Reaching the last row asks for the next page: with 25 guilds that is the row of index 24.
    if (index + 1 == std::ssize(guilds)) LoadMore();
    return row;
}

void GuildBrowser::OnCellMade(RecyclingList&, ListCell& cell) {
    auto& row = dynamic_cast<GuildBrowserItem&>(cell);
    // The index is read at the tap, because a recycled cell stands for different guilds over time.
    row.onSelect.Add(this, [this, &row] { SelectAt(row.Index()); });
}

// Caches the task itself, so a row and the detail panel share one read, even while it is still
// running. After `rowLifeTime` the next call starts another.
Task<GuildViewDataModel> GuildBrowser::FetchGuildDataAt(int index) {
    const GuildData& guild = guilds[index];
    auto& row = cachedGuilds[guild._id];
    if (!row.IsValid()) row = {.data = CreateGuildViewDataModel(guild), .lifeTime = rowLifeTime};
    return row.data;
}

// The chosen guild

void GuildBrowser::SelectAt(int index) {
    if (index < std::ssize(guilds)) return Select(guilds[index]._id, FetchGuildDataAt(index));
    selectedGuildId.clear();
    guildBrowserDetail->Hide();
}

void GuildBrowser::Select(std::string guildId, Task<GuildViewDataModel> guild) {
    selectedGuildId = std::move(guildId);
    guildBrowserDetail->SetData(FetchGuildDetail(selectedGuildId, std::move(guild)));
    // Only cells in sight are updated here; the others get their highlight in GetCellView when
    // they come into view.
    currentGuildItem->ActiveHighlight(selectedGuildId == SdkGuildHelper::GetMyGuildId());
    for (ListCell* cell : guildBrowserScrollView->CellsInSight()) {
        dynamic_cast<GuildBrowserItem&>(*cell).ActiveHighlight(guilds[cell->Index()]._id == selectedGuildId);
    }
}

// Drops the cached row first, or the panel would get the same data again. A selected guild that
// isn't in the list is taken to be the own one, chosen from the row below, and is read from the
// data source.
void GuildBrowser::ReadSelectedAgain() {
    cachedGuilds.erase(selectedGuildId);
    const auto place = std::ranges::find(guilds, selectedGuildId, &GuildData::_id);
    if (place != guilds.end()) return SelectAt(static_cast<int>(place - guilds.begin()));
    ownGuild = Datasource().GetMyGuildData();
    Select(selectedGuildId, ownGuild);
}

void GuildBrowser::OnCreateGuild() {
    auto properties = std::make_shared<CreateGuildWindowProperties>();
    properties->avatarCode = SdkGuildHelper::DEFAULT_GUILD_ICON;
    properties->guildSeatPrice = SdkGuildHelper::GetGuildMinimumSlotPrice();
    properties->guildMasterEarning = 10;
    properties->guildFractionOwnerEarnings = 50;
    // Captures nothing of the browser, so the founding doesn't depend on this tab still being
    // there.
    properties->onSubmitCreateGuild = [](CreateGuildForm form) { Start(FoundGuild(std::move(form))); };
    SpecialExtensionUI::ShowAfPopup(UINameType::CreateGuildWindow, properties);
}

} // namespace game
