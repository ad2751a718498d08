/*
 * Fills the rows of an event's leaderboard and the block with the player's own hero, name, rank
 * and reward. The `Init` without arguments takes the board that was fetched last, passes it to the
 * other `Init` for the player's block, then gives its runners to the list and opens it. Each
 * runner ends in `SetRank`, which looks up the reward of its rank on that same last board, while a
 * player without a row gets `SetEmptyRank`. Both the rows and the block build their reward cells
 * through `RankRewardCells`, which has to be cleared before a refill.
 */
#include "game/meta/events/windows/LeaderboardExtraData.h"

#include "engine/assets/Instantiate.h"
#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/meta/events/core/EventViews.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/SpecialExtensionGame.h"

using namespace engine;

namespace game {
namespace {

constexpr const char* noGuildText = "Not participant";

// Never null: without a fetched board a new one stands in, so callers dereference the result
// unchecked.
std::shared_ptr<const ModelApiEventLeaderboard> LastFetchedBoard() {
    auto board = APIManager::Data().EventViewModel->ModelApiEventLeaderboard();
    return board ? board : std::make_shared<ModelApiEventLeaderboard>();
}

// Points into the board, so the caller has to keep the board alive while it uses the reward. Null
// if the rank has no reward; of two entries for one rank the first counts.
const DataEventLeaderboardReward* RewardOfRank(const ModelApiEventLeaderboard& board, int rank) {
    const auto found = std::ranges::find(board.rewards, rank, &DataEventLeaderboardReward::Rank);
    return found != board.rewards.end() ? &*found : nullptr;
}

std::string OwnName() {
    const auto player = SpecialExtensionGame::MyInfoData();
    return player ? player->GetName() : "";
}

// Points into the selected hero's data, so callers use it at once and don't store it.
const HeroDataModel* SelectedHeroData() {
    const auto hero = APIManager::Data().VmListHero->SelectedHero();
    return hero && hero->HeroData ? &*hero->HeroData : nullptr;
}

} // namespace

// Cells are appended to those of earlier calls. Without a `Clear` before it, a refill would show
// the old reward beside the new one.
void RankRewardCells::Add(const DataEventLeaderboardReward& reward, std::span<const Share> order, RewardCell& prefab,
                          SceneObject& container) {
    auto newCell = [&]() -> RewardCell& {
        RewardCell& cell = Instantiate(prefab, &container);
        cell.GetObject().SetActive(true);
        cells.emplace_back(&cell);
        return cell;
    };
    // Empty when the text gives no number, and then the equipment share adds no cell.
    const std::optional<int> gear = ParseNumber<int>(reward.EquipmentIDs);
    for (const Share share : order) {
        switch (share) {
        case Share::Items:
            // Ids and amounts are paired by index, so the shorter list sets the count: three ids
            // with two amounts make two cells.
            for (std::size_t i = 0; i < std::min(reward.ItemIDs.size(), reward.ItemValues.size()); i++) {
                newCell().InitGameItem(reward.ItemIDs[i], reward.ItemValues[i]);
            }
            break;
        case Share::Equipment:
            if (gear) newCell().InitEquip(*gear, reward.EquipmentRarities);
            break;
        case Share::Trophies:
            if (reward.GuildTrophies > 0) newCell().SetTrophy(reward.GuildTrophies);
            break;
        case Share::Token:
            // An empty optional compares as less than 0, so the amount is dereferenced only when
            // it is there.
            if (reward.TokenValues > 0) newCell().InitGameItem(reward.Token.value_or(0), *reward.TokenValues);
            break;
        }
    }
}

// The member is emptied before the loop starts, so the cells being destroyed can no longer be
// reached through it.
void RankRewardCells::Clear() {
    for (const auto& cell : std::exchange(cells, {})) {
        if (!cell) continue;
        cell->GetObject().SetActive(false); // leaves its row at once
        Destroy(&cell->GetObject());
    }
}

// A row

void RacingEventRank::SetRank(const DataEventLeaderboard& row, bool isSurvivalEvent) {
    // The same row may still await the guild asked for by `SetEmptyRank`. Its late answer would
    // overwrite the guild that is set below.
    guildLoads.Cancel();
    GetObject().SetActive(true);
    row.guild.id.empty() ? SetGuild(noGuildText, 0, "") : SetGuild(row.guild.name, row.guild.level, row.guild.avatar);
    ShowPlace(row.rank);
    txtPlayerName->text = row.GetName();
    txtTime->text = RunTimeText(row, isSurvivalEvent);
    icnAvatar->sprite = PlayerFace(row.AvatarCode());
    SetHeroIcon(row.extra_data ? row.extra_data->hero_id : "");

    // Held in a local because `earned` points into this board.
    const auto board = LastFetchedBoard();
    const DataEventLeaderboardReward* earned = RewardOfRank(*board, row.rank);
    SetZizeveva(earned ? earned->TokenValues : 0);
    // From here on the reward counts only for a runner with a result. The zizeveva amount above
    // depends on the rank alone.
    if (!HasResult(row, isSurvivalEvent)) earned = nullptr;
    SetTrophies(earned ? earned->GuildTrophies : 0);
    // Needed even when nothing was earned, or a reused row would keep the cells of its former
    // runner.
    rewardCells.Clear();
    // Trophies and token are left out since the row shows them in texts of their own.
    constexpr std::array order{RankRewardCells::Share::Items, RankRewardCells::Share::Equipment};
    if (earned) rewardCells.Add(*earned, order, *reward, *containerReward);
}

// Takes the player from the session instead of a board row. All but the guild's details is set at
// once; those follow when `SetUserGuild` gets its answer.
void RacingEventRank::SetEmptyRank() {
    const auto player = SpecialExtensionGame::MyInfoData();
    const HeroDataModel* hero = SelectedHeroData();
    ShowPlace(0);
    txtTime->text = "....";
    txtPlayerName->text = OwnName();
    icnAvatar->sprite = PlayerFace(player && player->extra_data ? player->extra_data->avatar_code : "");
    SetHeroIcon(hero ? std::to_string(hero->ingame_id) : "");
    SetTrophies(0);
    SetZizeveva(0);
    rewardCells.Clear();
    Start(Logged(SetUserGuild(guildLoads.Restart())));
}

// Ranks count from 1 and sprites from 0. With three sprites, rank 3 shows sprite 2, rank 4 shows
// its number, and 0 or less shows "--".
void RacingEventRank::ShowPlace(int rank) {
    const bool hasCup = rank >= 1 && rank <= std::ssize(sprRanks);
    icnRank->GetObject().SetActive(hasCup);
    goRankTxt->SetActive(!hasCup);
    if (hasCup) icnRank->sprite = sprRanks[rank - 1];
    txtRank->text = rank >= 1 ? std::to_string(rank) : "--";
}

void RacingEventRank::SetGuild(const std::string& name, int level, std::string_view icon) {
    txtGuildName->text = name;
    avatarComponent->ShowFrameLevel(level);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(icon));
}

void RacingEventRank::SetTrophies(int count) {
    goTrophies->SetActive(count > 0);
    txtTrophies->text = std::to_string(count);
}

// An empty amount hides the object just as 0 does, because an empty optional is not greater than
// 0.
void RacingEventRank::SetZizeveva(std::optional<int> amount) {
    zizeveva->SetActive(amount > 0);
    txtZizevevaValue->text = amount ? std::to_string(*amount) : "";
}

// Without a face the icon is hidden, so that the previous hero's picture doesn't stay in a reused
// row.
void RacingEventRank::SetHeroIcon(std::string_view heroId) {
    const auto face = HeroFace(heroId);
    icnHero->GetObject().SetActive(face.has_value());
    if (face) icnHero->sprite = *face;
}

// Sets the guild twice: first a blank name at level 1, then the fetched details. If no guild comes
// back, the blank stays. A player without a guild gets the fixed text and no request is made.
Task<> RacingEventRank::SetUserGuild(CancelToken cancel) {
    const auto player = SpecialExtensionGame::MyInfoData();
    const bool hasGuild = player && player->user_guild_profile;
    SetGuild(hasGuild ? "" : noGuildText, hasGuild ? 1 : 0, "");
    if (!hasGuild) co_return;
    const auto guild =
        co_await APIManager::Data().GuildViewModel->GetGuildInfo(player->user_guild_profile->guild_id).Within(cancel);
    if (guild) SetGuild(guild->name, guild->level, guild->extra_data.guild_symbol);
}

// The list and the player's block

void EventLeaderboardPart::SetData(Runners rows) {
    // `LoadData` hands these rows to the list, so they have to be stored before `Open` is called.
    _listData = std::move(rows);
    _listData.empty() ? state->ShowEmpty("Nobody is ranked yet") : state->Hide();
    // The search reads `user_id` through each shared pointer, so no row may be null.
    const auto own = std::ranges::find(_listData, SpecialExtensionGame::MyUserID(), &DataEventLeaderboard::user_id);
    own != _listData.end() ? playerRank->LoadData(*own) : playerRank->eventRank->SetEmptyRank();
}

void LeaderboardExtraData::Init() {
    const auto board = LastFetchedBoard();
    Init(*board);
    eventLeaderBoardPart->SetData(board->leaderboard);
    eventLeaderBoardPart->Open();
}

// Leaves the list alone, so a panel without `eventLeaderBoardPart` can use it.
void LeaderboardExtraData::Init(const ModelApiEventLeaderboard& board) {
    using enum RankRewardCells::Share;
    txtPlayerName->text = OwnName();
    SetCharVisual();
    const auto own = board.GetMyLeaderboard();
    // A player who isn't on the board is passed on as rank -1.
    rankComponent->SetRank(own ? own->rank : -1);
    ClearReward();
    // Needs a row, a result and a reward for the rank. The reward comes from the given board, not
    // from the one fetched last.
    const auto* earned = own && HasResult(*own, IsSurvival) ? RewardOfRank(board, own->rank) : nullptr;
    if (earned) rewards.Add(*earned, std::array{Items, Equipment, Trophies, Token}, *rewardPrefab, *rewardContainer);
}

// With no hero selected, the visual stays as it was.
void LeaderboardExtraData::SetCharVisual() {
    if (const HeroDataModel* hero = SelectedHeroData())
        Start(charVisual->ShowCharacter(hero->ingame_id, hero->equipped));
}

} // namespace game
