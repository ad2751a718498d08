#include "game/guild/seasons/GuildSeasonEnd.h"

#include "engine/assets/Assets.h"
#include "engine/draw/Picture.h"
#include "game/backend/core/Failures.h"
#include "game/guild/hub/IGuildDatasource.h"
#include "game/guild/seasons/GuildSeason.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr std::string_view seasonEndIconPath = "UI/Other/GuildSeasonEnd/GuildSeasonEnd_Mode_Icon";
constexpr std::string_view seasonEndBoardPath = "UI/Other/GuildSeasonEnd/GuildSeasonEndScrollViewHolder";
constexpr int searchedRanks = 100; // for the player's own guild

} // namespace

void GuildSeasonEndLeaderboardPart::ShowLoading() {
    scrollView->UpdateContents({});
    state->ShowLoading();
}

void GuildSeasonEndLeaderboardPart::ShowRows(std::vector<GuildScoreData> rows) {
    rows.empty() ? state->ShowEmpty("No guild is ranked") : state->Hide();
    scrollView->UpdateContents(std::move(rows));
    scrollView->JumpTo(0);
}

void GuildSeasonEndLeaderboardPart::ShowOwnGuild(const GuildScoreData* own) {
    itemMyRank->GetObject().SetActive(own != nullptr);
    scrollView->paddingAfter = own ? paddingBottom : 0;
    scrollView->ReloadInPlace();
    if (own) itemMyRank->UpdateContent(*own);
}

void GuildSeasonEndEventPopupController::OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) {
    limit = dynamic_cast<const GuildSeasonEndEventPopupProperties&>(data).Limit;
    Delegate->SetClaimButtonText("Close");
    CreateIconContent(seasonEndIconPath);
    leaderboardPart = &CreateContent<GuildSeasonEndLeaderboardPart>(seasonEndBoardPath);
    Delegate->SetFrameBackground(Assets::TryLoad<Picture>(leaderboardPart->sprFrameBackground));
    Delegate->SetHeaderLeaderboard(Assets::TryLoad<Picture>(leaderboardPart->sprFrameHeader));
    leaderboardPart->ShowOwnGuild(nullptr);
    leaderboardPart->state->btnRetry->onClick.Add(this, [this] { OnChangePagination(1); });
    if (const auto season = CurrentGuildSeason()) leaderboardId = season->leaderboard_id;
    OnChangePagination(1);
    Start(Logged(LoadMyRank()));
}

void GuildSeasonEndEventPopupController::OnClaimAction() {
    Delegate->CloseWindow();
}

void GuildSeasonEndEventPopupController::OnChangePagination(int page) {
    leaderboardPart->ShowLoading();
    Start(LoadData(page, loads.Restart()));
}

Task<> GuildSeasonEndEventPopupController::LoadData(int page, CancelToken cancel) {
    auto board = co_await ShownInPlace(SdkGuildHelper::GetLeaderboard(leaderboardId, page, limit)).Within(cancel);
    if (!board) co_return leaderboardPart->state->ShowFailed();
    const int pageCount = (board->count + limit - 1) / limit;
    Delegate->ActivePagination(pageCount > 0);
    if (pageCount > 0) Delegate->SetPagination(std::min(page, pageCount), pageCount);
    leaderboardPart->ShowRows(std::move(board->data));
}

Task<> GuildSeasonEndEventPopupController::LoadMyRank() {
    if (!SdkGuildHelper::HasGuild()) co_return Delegate->ActiveHolderRightContent(false);
    const std::string guildId = SdkGuildHelper::GetMyGuildId();
    const GuildScoresDTO board = co_await SdkGuildHelper::GetLeaderboard(leaderboardId, 1, searchedRanks);
    if (board.data.empty()) co_return;
    const auto own = std::ranges::find_if(
        board.data, [&](const GuildScoreData& entry) { return entry.guild && entry.guild->_id == guildId; });
    leaderboardPart->ShowOwnGuild(own == board.data.end() ? nullptr : &*own);
    co_await LoadGuildData(own == board.data.end() ? board.data.front() : *own);
}

Task<> GuildSeasonEndEventPopupController::LoadGuildData(GuildScoreData entry) {
    if (!entry.guild) co_return;
    Delegate->ApplyGuildAvatar(SdkGuildHelper::GetGuildIconPath(MetadataOf(*entry.guild)->avatar));
    Delegate->SetTextCurrentTargetName(entry.guild->name);
    Delegate->ActiveGuildDes(true);
    Delegate->ActiveGuildAvatarRenderer(true);
    const auto record = co_await SdkGuildHelper::GetGameServerGuildInfo(entry.guild->_id);
    Delegate->SetRankComponent(record ? record->rank : 1);
}

} // namespace game
