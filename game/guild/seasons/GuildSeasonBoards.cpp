#include "game/guild/seasons/GuildSeasonBoards.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/guild/seasons/GuildSeason.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/SpecialExtensionGame.h"

using namespace engine;

namespace game {
namespace {

const GuildSeasonDataModel& RunningSeason(const std::shared_ptr<const GuildSeasonDataModel>& season) {
    if (!season) throw std::runtime_error("There is no guild season right now");
    return *season;
}

/// The row of who has done nothing yet.
ActivityUserData UnrankedPlayer() {
    ActivityUserData own;
    const auto info = SpecialExtensionGame::MyInfoData();
    if (info) own.user = {.id = info->id, .name = info->name, .kovex_id = info->kovex_id};
    if (info && info->extra_data) own.user.extra_data = *info->extra_data;
    return own;
}

} // namespace

// Players

void ActivityGuildSeasonPanel::OnCreated() {
    GuildSeasonBoard::OnCreated();
    for (Toggle* tab : tabHolder->GetAllInChildren<Toggle>(true)) {
        const std::string board = tab->GetObject().Name();
        if (currentTab.empty()) currentTab = board;
        tab->SetOnSilently(board == currentTab);
        tab->onValueChanged.Add(this, [this, board](bool isOn) {
            if (!isOn) return;
            currentTab = board;
            ShowPage(1);
        });
    }
}

Task<std::vector<ActivityUserData>> ActivityGuildSeasonPanel::LoadData(CancelToken cancel) {
    const auto season = CurrentGuildSeason();
    const auto board = co_await API::APIGame->GetGuildLeaderboard(RunningSeason(season).id, currentTab,
                                                                  limit * (currentPage - 1), limit, cancel);
    ShowPages(board->total, board->data.empty());
    myRank->LoadData(board->player ? *board->player : UnrankedPlayer());
    co_return board->data;
}

void ActivityGuildSeasonPanel::FillRow(ItemUIRowGuildActivity& row, int index) {
    row.LoadData(ListData[index]);
    row.SetItemRank(firstRank + index);
}

void ActivityGuildSeasonPanel::OnLoadFailed(const std::exception& error) {
    if (WasCancelled(error)) return;
    ShowFailure();
    ExtensionException::ShowInPlace(error);
}

// Guilds

Task<std::vector<GuildScoreData>> LeaderboardGuildSeasonPanel::LoadData(CancelToken cancel) {
    const auto season = CurrentGuildSeason();
    if (RunningSeason(season).leaderboard_id.empty()) throw std::runtime_error("Empty leaderboard id");
    auto board = co_await SdkGuildHelper::GetLeaderboard(season->leaderboard_id, currentPage, limit).Within(cancel);
    ShowPages(board.count, board.data.empty());
    co_return std::move(board.data);
}

void LeaderboardGuildSeasonPanel::FillRow(ItemUIRowGuildSeason& row, int index) {
    row.LoadData(ListData[index]);
    row.SetItemRank(firstRank + index);
}

void LeaderboardGuildSeasonPanel::OnLoadFailed(const std::exception& error) {
    if (WasCancelled(error)) return;
    ShowFailure();
    ExtensionException::ShowException(error);
}

} // namespace game
