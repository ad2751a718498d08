/*
 * Turns the board of a monster-defeat event into rows and shows them, with the player's own row
 * set apart. `OpenWithParam` stores the event and opens the list; the load then fetches the board,
 * `RankingModelsOf` pairs it with the event's rewards, and each resulting model fills a cell. A
 * cell shows at once what its model holds and adds the guild later, since that takes two more
 * requests.
 */
#include "game/meta/events/monsters/MonsterDefeatPersonalLeaderboardPart.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/lookups/ExtensionUI.h"

using namespace engine;

namespace game {

std::vector<MonsterDefeatRankingModel> RankingModelsOf(const ModelApiEventLeaderboard& board,
                                                       const ModelApiMonsterDefeat& event) {
    const auto me = SpecialExtensionGame::MyInfoData();
    std::vector<MonsterDefeatRankingModel> models;
    models.reserve(board.leaderboard.size());
    for (const auto& row : board.leaderboard) {
        // Taken before the row is added, so it counts from zero: the first row gets 0, the third
        // gets 2. The reward depends on this position and not on `rank`.
        const std::size_t position = models.size();
        MonsterDefeatRankingModel& model = models.emplace_back();
        const bool isOwn = me && row->user_id == me->id;
        model.rank = row->rank;
        model.userId = row->user_id;
        model.nickName = isOwn ? me->GetName() : row->user.extra_data.nickname;
        model.avatarCode = isOwn && me->extra_data ? me->extra_data->avatar_code : row->AvatarCode();
        model.killedData = KillsIn(*row);
        model.rewardData = RewardOfRow(event, position);
        // A row beyond the rewards stays on the board, with 0 trophies and an empty reward list.
        if (!model.rewardData) continue;
        model.guildTrophy = model.rewardData->GuildTrophies;
        model.listReward = ItemsAndEquipmentOf(*model.rewardData);
    }
    return models;
}

// A row

void ItemUIMonsterLeaderboard::LoadData(const MonsterDefeatRankingModel& row) {
    // The guild is cleared first, because its load can end without one and would then leave the
    // guild of the row shown before.
    txtGuildName->text.clear();
    guildAvatar->GetObject().SetActive(false);
    slotRank->LoadRank(row.rank);
    txtTrophy->text = std::to_string(row.guildTrophy);

    ShowKills(*imgMonster, *txtMonsterKilled, row.killedData);

    const std::string name = row.nickName.empty() ? fmt::format("User {}", row.userId) : row.nickName;
    txtUsername->text = ExtensionString::Truncate(name, longestPlayerName);
    userAvatar->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(row.avatarCode));
    auto show = [](const ItemRewardData& reward, ItemUISmallReward& cell, int) { cell.LoadData(reward); };
    ExtensionUI::FillData<ItemUISmallReward>(*rewardContainer, row.listReward, show);
    // Rows of `MonsterDefeatPersonalLeaderboardPart` have a value here, if only 0. Rows taken
    // straight from `RankingModelsOf` have none, which hides the token.
    txtZumboToken->GetObject().SetActive(row.zumboTokenReward.has_value()); // with its icon
    txtZumboToken->text = row.zumboTokenReward ? std::to_string(row.zumboTokenReward->ItemValue) : "";
    Start(Logged(LoadGuildInfo(std::to_string(row.userId), guildLoads.Restart())));
}

// The player is looked up first, since that answer holds the id for the guild request. Name and
// icon are set only after both answers, so they appear together or not at all. `userId` is taken
// by value because the coroutine can outlive the caller's temporary string.
Task<> ItemUIMonsterLeaderboard::LoadGuildInfo(std::string userId, CancelToken cancel) {
    const SearchedUserData user = co_await API::APIGame->GetUserInfoBasedId(userId).Within(cancel);
    if (user.extra_data.guild_name.empty()) co_return;
    const auto guild = co_await SdkGuildHelper::GetGameServerGuildInfo(user.extra_data.guild_id).Within(cancel);
    if (!guild) co_return;
    txtGuildName->text = ExtensionString::Truncate(user.extra_data.guild_name, longestGuildName);
    guildAvatar->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild->extra_data.image));
    guildAvatar->ShowFrameLevel(guild->extra_data.rank);
    guildAvatar->GetObject().SetActive(true);
}

// The board

void MonsterDefeatPersonalLeaderboardPart::OnCreated() {
    state->btnRetry->onClick.Add(this, [this] { InitData(); });
}

void MonsterDefeatPersonalLeaderboardPart::OpenWithParam(std::shared_ptr<const ModelApiMonsterDefeat> event) {
    if (!event) return;
    // `LoadData` dereferences `data`, so it has to be set before the list opens.
    data = std::move(event);
    itemMyRank->GetObject().SetActive(false);
    Open();
}

Task<std::vector<MonsterDefeatRankingModel>> MonsterDefeatPersonalLeaderboardPart::LoadData(CancelToken cancel) {
    state->Hide();
    const auto board = co_await API::APIGame->ListLeaderboardBasedEvent(data->EventID).Within(cancel);
    // No board counts as an empty one and ends in the empty state below.
    auto rows = RankingModelsOf(board ? *board : ModelApiEventLeaderboard{}, *data);
    for (MonsterDefeatRankingModel& row : rows) {
        const MonsterItemRewardData reward = row.rewardData.value_or(MonsterItemRewardData{});
        // A row without a reward gets item 0 with amount 0, so its cell shows "0" instead of
        // hiding the token.
        row.zumboTokenReward = {.ItemID = reward.Token.value_or(0), .ItemValue = reward.TokenValues.value_or(0)};
        if (row.userId != SpecialExtensionGame::MyUserID()) continue;
        itemMyRank->GetObject().SetActive(true);
        itemMyRank->LoadData(row);
    }
    if (rows.empty()) state->ShowEmpty("Nobody is ranked yet");
    co_return rows;
}

void MonsterDefeatPersonalLeaderboardPart::OnLoadFailed(const std::exception& error) {
    // A cancelled load is no failure, so it must not bring up the failed state.
    if (WasCancelled(error)) return;
    state->ShowFailed();
    ScrollRowBasePanel::OnLoadFailed(error);
}

} // namespace game
