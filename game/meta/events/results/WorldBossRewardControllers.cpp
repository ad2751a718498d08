/*
 * Fills the reward popup with a world boss's ranking, for a guild or for a single player. Each
 * `OnSetProperties` first shows what was earned, then calls `ShowBoard`, which creates the board
 * and asks for page 1. Each page change fetches the whole ranking again and cuts the wanted rows
 * out of it here. The loads share one cancel source, so turning the page or closing the window
 * stops the load before it from touching the board.
 */
#include "game/meta/events/results/WorldBossRewardControllers.h"

#include "engine/data/Numbers.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/SpecialExtensionGame.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr std::string_view bossIconPath = "UI/Other/EventWorldBossLeaderboardReward/WorldBoss_Mode_Icon";
constexpr std::string_view guildBoardPath = "UI/Other/EventWorldBossLeaderboardReward/WorldBossGuildScrollViewHolder";
constexpr std::string_view personalBoardPath =
    "UI/Other/EventWorldBossLeaderboardReward/WorldBossPersonalScrollViewHolder";
constexpr int pageSize = 20;         // rows
constexpr int expectedPageCount = 5; // shown until the ranking is there

} // namespace

// `bossId` and `leaderboardPart` must be set before `OnChangePagination`, which uses both at once.
// The page count shown first is a guess that the loaded ranking replaces.
template <class Part>
Part& WorldBossRewardController<Part>::ShowBoard(std::string_view contentPath, int boss, int remainRewards) {
    bossId = boss;
    Delegate->SetPagination(1, expectedPageCount);
    Delegate->ActivePagination(true);
    Delegate->SetClaimButtonText(fmt::format("Claim ({})", remainRewards));
    CreateIconContent(bossIconPath);
    leaderboardPart = &CreateContent<Part>(contentPath);
    OnChangePagination(1);
    return *leaderboardPart;
}

template <class Part>
void WorldBossRewardController<Part>::OnChangePagination(int page) {
    leaderboardPart->ShowLoading();
    // Captures the page, so a retry asks for the page that failed and not for the first one.
    leaderboardPart->onRetry = [self = Ref(this), page] { self->OnChangePagination(page); };
    Start(ApplyDataAtPage(page, loads.Restart()));
}

template <class Part>
Task<> WorldBossRewardController<Part>::ApplyDataAtPage(int page, CancelToken cancel) {
    auto showFailure = [self = Ref(this), cancel](const std::exception& failure) {
        // A load that was replaced or closed fails silently; otherwise its error would cover the
        // board of the newer load.
        if (cancel.IsCancelled()) return;
        self->leaderboardPart->ShowFailed();
        self->Delegate->ActivePagination(false); // the number of pages may be a guess
        ExtensionException::ShowException(failure);
    };
    auto ranking = co_await Reported(leaderboardPart->Fetch(bossId), showFailure).Within(cancel);
    if (!ranking) co_return;

    auto& ranks = ranking->ranks;
    const int rowCount = static_cast<int>(ranks.size());
    // Rounds up: 40 rows make 2 pages, 41 make 3. No rows still make 1 page, so the page number
    // stays at 1 or above.
    const int pageCount = std::max(1, (rowCount + pageSize - 1) / pageSize);
    // The player may have chosen a page by the guessed count, or the ranking may have shrunk: page
    // 5 of 3 becomes page 3. Without this, the erase below could run past the end.
    page = std::min(page, pageCount);
    Delegate->ActivePagination(pageCount > 1);
    Delegate->SetPagination(page, pageCount);
    // Cuts the tail before the head, as erasing first would shift the rows. Of 41 rows, page 2
    // keeps the first 40 and drops 20, leaving rows 21 to 40; page 3 is left with row 41 alone.
    ranks.resize(std::min(rowCount, page * pageSize));
    ranks.erase(ranks.begin(), ranks.begin() + (page - 1) * pageSize);
    co_await leaderboardPart->ApplyData(std::move(*ranking), cancel);
}

template <class Part>
void WorldBossRewardController<Part>::OnClaimAction() {
    Delegate->PlayEffectClaim([popup = Delegate] { popup->OnClaimRewardDone(); }, {});
}

// The template's members are defined in this source file, so a controller for another board type
// needs its own line here, or it won't link.
template class WorldBossRewardController<WorldBossGuildLeaderboardPart>;
template class WorldBossRewardController<WorldBossPersonalLeaderboardPart>;

void WorldBossEventGuildLeaderboardRewardPopupController::OnSetProperties(
    const EventLeaderboardRewardPopupPropertyData& data) {
    const auto& properties = dynamic_cast<const WorldBossEventGuildLeaderboardRewardPopupProperties&>(data);
    const WorldBossGuildRewardModel& earned = properties.rewardModel;
    Delegate->ActiveGuildAvatarRenderer(true);
    Delegate->SetRankComponent(earned.rank);
    // Rank and trophies are shown even to a player who has left the guild; only the symbol and the
    // name depend on having one.
    if (SdkGuildHelper::HasGuild()) {
        Delegate->ApplyGuildAvatar(SdkGuildHelper::GetGuildIconPath(earned.guild_data.extra_data.guild_symbol));
        Delegate->SetTextCurrentTargetName(earned.guild_data.name);
    }
    Delegate->ShowTrophiesRewards(true, earned.reward.Trophies);
    ShowBoard(guildBoardPath, properties.bossId, properties.remainRewards).SetIsInGuild(true);
}

void WorldBossEventPersonalLeaderboardRewardPopupController::OnSetProperties(
    const EventLeaderboardRewardPopupPropertyData& data) {
    const auto& properties = dynamic_cast<const WorldBossEventPersonalLeaderboardRewardPopupProperties&>(data);
    const WorldBossPersonalRewardModel& earned = properties.rewardModel;
    UserInfoViewPanel::Equipments worn;
    for (const BaseLeaderboardEquippedData& slot : earned.user_data.hero.equipped) {
        // IDs arrive as text. A slot whose ID isn't a number is left out, and the hero is still
        // drawn with the rest.
        if (const auto id = ParseNumber<int>(slot.equipment.ingame_id)) worn.emplace_back(*id, slot.equipment.rarity);
    }
    // Without a readable hero ID this method neither activates nor draws the character, but rank
    // and rewards still follow.
    if (const auto hero = ParseNumber<int>(earned.user_data.hero.ingame_id)) {
        Delegate->ActiveCharacterRenderer(true);
        Delegate->RenderCharacter3D(*hero, worn);
    }
    Delegate->SetRankComponent(earned.rank);
    if (const auto info = SpecialExtensionGame::MyInfoData()) Delegate->SetTextCurrentTargetName(info->GetName());
    Delegate->ShowCurrentRewardedItem(ReadableRewards(earned.reward));
    Delegate->ShowTrophiesRewards(true, earned.reward.trophies);
    ShowBoard(personalBoardPath, properties.bossId, properties.remainRewards);
}

} // namespace game
