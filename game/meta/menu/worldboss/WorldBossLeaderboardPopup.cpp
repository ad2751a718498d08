/*
 * Loads the guild and player rankings of one boss and feeds them to their lists. Show starts a
 * load that replaces the one before; its result goes through ApplyData, which decides on the
 * pinned row, and ShowRows, which stores the records and reloads the list. The list then calls
 * back for the count, size and cell of each row, and records become view models only at that
 * point. The two parts differ in how they fetch, convert and describe a player without a rank,
 * while the popup shows one part and hides the other.
 */
#include "game/meta/menu/worldboss/WorldBossLeaderboardPopup.h"

#include "engine/ui/ScreenTree.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/WorldBossViewModel.h"

using namespace engine;

namespace game {
namespace {

// An own rank of 100 is left to the list, while 101 gets the pinned row.
constexpr int lastListedRank = 100;

using RewardTier = WorldBossPersonalLeaderboardReward;

// Both reward getters go through here by member pointer. CreateItemModel runs while the list draws
// its cells, so an uncaught invalid_argument from one bad tier would break off the drawing. Other
// exceptions still pass through.
std::vector<RankingRewardItemModel> ReadOrNone(const RewardTier& tier,
                                               std::vector<RankingRewardItemModel> (RewardTier::*read)() const) {
    try {
        return (tier.*read)();
    } catch (const std::invalid_argument& failure) {
        Logger::LogException(failure);
        return {};
    }
}

} // namespace

std::vector<RankingRewardItemModel> ReadableRewards(const RewardTier& tier) {
    auto rewards = ReadOrNone(tier, &RewardTier::GetItemRewards);
    std::ranges::move(ReadOrNone(tier, &RewardTier::GetEquipmentRewards), std::back_inserter(rewards));
    return rewards;
}

// Either ranking

template <class Record, class Row>
void WorldBossLeaderboardPart<Record, Row>::OnCreated() {
    state->btnRetry->onClick.Add(this, [this] {
        if (const auto retry = onRetry) retry(); // a copy, since retrying may set it anew
    });
}

// Showing the same boss again keeps its rows on screen while they are refreshed; another boss
// clears them first. Restart hands out a new token for this load, so an earlier one can't
// overwrite it.
template <class Record, class Row>
void WorldBossLeaderboardPart<Record, Row>::Show(int bossId) {
    GetObject().SetActive(true);
    if (bossId != shownBossId) ShowLoading();
    onRetry = [this, bossId] { Show(bossId); };
    Start(LoadData(bossId, loads.Restart()));
}

// A failed load shows the failure only if no ranking is on screen. After a failed refresh of the
// same boss, the earlier rows stay.
template <class Record, class Row>
Task<> WorldBossLeaderboardPart<Record, Row>::LoadData(int bossId, CancelToken cancel) {
    if (bossId == 0) co_return state->ShowEmpty("Nobody is ranked yet"); // a locked boss has no id
    auto ranking = co_await ShownInPlace(Fetch(bossId)).Within(cancel);
    if (ranking) {
        co_await ApplyData(std::move(*ranking), cancel);
        // Set only after the rows are applied, so a load that fails never marks its boss as shown.
        shownBossId = bossId;
    } else if (!shownBossId) {
        ShowFailed();
    }
}

template <class Record, class Row>
void WorldBossLeaderboardPart<Record, Row>::ShowLoading() {
    // Forgetting the boss makes the next failure visible, since LoadData keeps quiet while a boss
    // counts as shown.
    shownBossId.reset();
    ShowRows({}, std::nullopt);
    state->ShowLoading();
}

// The pinned row is settled before any member changes, because FetchDefaultInfo may suspend. Until
// it answers, the list keeps its former records and rank.
template <class Record, class Row>
Task<> WorldBossLeaderboardPart<Record, Row>::ApplyData(Ranking ranking, CancelToken cancel) {
    std::optional<Model> pinned;
    if (!ranking.own) {
        pinned = co_await FetchDefaultInfo().Within(cancel);
    } else if (willShowMyPosition || ranking.own->rank > lastListedRank || ranking.own->rank < 0) {
        pinned = CreateItemModel(*ranking.own);
    }
    // Must precede ShowRows, which hands this rank to the pinned row and lets the list's cells
    // read it for their highlight.
    currentRank = ranking.own ? ranking.own->rank : -1;
    ShowRows(std::move(ranking.ranks), std::move(pinned));
    // Asks the member, since the records have been moved out of ranking. A pinned row may be
    // visible even when the list is empty.
    ranks.empty() ? state->ShowEmpty("Nobody is ranked yet") : state->Hide();
}

template <class Record, class Row>
void WorldBossLeaderboardPart<Record, Row>::ShowRows(std::vector<Record> newRanks, std::optional<Model> pinned) {
    ranks = std::move(newRanks);
    isShowMyPosition = pinned.has_value();
    ownItem->GetObject().SetActive(isShowMyPosition);
    if (pinned) ownItem->ApplyData(-1, {.model = std::move(pinned), .currentRank = currentRank});
    LayOutScreens(); // the list may only just have been shown or resized
    scrollView->SetSource(*this);
    scrollView->ReloadData();
}

// With 20 records and a pinned row the list counts 21 rows, and index 20 falls past the records
// and becomes the blank one. Every other row is converted anew on each call, so nothing has to be
// kept in step with ranks.
template <class Record, class Row>
auto WorldBossLeaderboardPart<Record, Row>::GetDataAt(int index) const -> Entry {
    if (index >= std::ssize(ranks)) return {.isEmptyModel = true};
    return {.model = CreateItemModel(ranks[index]), .currentRank = currentRank};
}

template <class Record, class Row>
float WorldBossLeaderboardPart<Record, Row>::GetCellViewSize(RecyclingList&, int) {
    // All rows, the blank one included, take their height from the prefab.
    return itemPrefab->GetObject().rect->Size().y;
}

template <class Record, class Row>
ListCell& WorldBossLeaderboardPart<Record, Row>::GetCellView(RecyclingList& list, int index, int) {
    Row& row = list.TakeCell(*itemPrefab);
    row.ApplyData(index, GetDataAt(index));
    return row;
}

// The template's members are defined in this source file, so both instantiations must be named
// here for other sources to link against them. A new pairing of record and row needs its own line.
template class WorldBossLeaderboardPart<WorldBossGuildLeaderboardRankData, WorldBossLeaderboardBrowserItem>;
template class WorldBossLeaderboardPart<WorldBossPersonalLeaderboardRankData, WorldBossPersonalLeaderboardBrowserItem>;

// Guilds

auto WorldBossGuildLeaderboardPart::Fetch(int bossId) -> Task<Ranking> {
    auto board = co_await APIManager::Data().WorldBossViewModel->FetchWorldbossGuildLeaderboard(bossId);
    co_return Ranking{std::move(board.ranks), std::move(board.guildRank)};
}

auto WorldBossGuildLeaderboardPart::CreateItemModel(const WorldBossGuildLeaderboardRankData& record) const -> Model {
    return {.guildId = record.guild.id,
            .rank = record.rank,
            .guildName = record.guild.name,
            .guildMasterName = record.guild.owner.GetOwnerName(),
            .guildAvatarUrl = record.guild.extra_data.guild_symbol,
            .level = record.guild.level,
            .bossDamage = record.max_total_damage,
            .trophiesRewarded = record.reward.trophies};
}

// Nobody is pinned when the player has no guild.
auto WorldBossGuildLeaderboardPart::FetchDefaultInfo() -> Task<std::optional<Model>> {
    const auto info = co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    if (!info || !info->user_guild_profile || info->user_guild_profile->guild.id.empty()) co_return std::nullopt;
    const auto answer =
        co_await Logged(APIManager::Data().GuildViewModel->GetGuildInfo(info->user_guild_profile->guild_id));
    const auto guild = answer.value_or(nullptr);
    // The player has a guild but its details didn't arrive, so a row with the defaults is pinned:
    // no name, rank -1, level 1.
    if (!guild) co_return Model{};
    co_return Model{.guildId = guild->guild_kovex_id,
                    .guildName = guild->name,
                    .guildMasterName = guild->owner.name,
                    .guildAvatarUrl = guild->extra_data.guild_symbol,
                    .level = guild->level};
}

// Players

auto WorldBossPersonalLeaderboardPart::Fetch(int bossId) -> Task<Ranking> {
    auto board = co_await APIManager::Data().WorldBossViewModel->FetchPersonalLeaderboard(bossId);
    co_return Ranking{std::move(board.ranks), std::move(board.userRank)};
}

// Only the item rewards are read for a row; equipment is not among them.
auto WorldBossPersonalLeaderboardPart::CreateItemModel(const WorldBossPersonalLeaderboardRankData& record) const
    -> Model {
    return {.rank = record.rank,
            .userAvatarUrl = record.user.GetAvatarUrl(),
            .userName = record.user.GetName(),
            .guildAvatarUrl = record.guild.extra_data.guild_symbol,
            .guildName = record.guild.name,
            .bossDamage = record.total_damage,
            .rewardedTrophies = record.reward.trophies,
            .rankingRewards = ReadOrNone(record.reward, &RewardTier::GetItemRewards)};
}

auto WorldBossPersonalLeaderboardPart::FetchDefaultInfo() -> Task<std::optional<Model>> {
    const auto info = co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    if (!info) co_return std::nullopt;
    // Without a guild the name stays empty, which makes the row show its "Not in Guild" state.
    const UserGuildData guild = info->user_guild_profile ? info->user_guild_profile->guild : UserGuildData{};
    co_return Model{.userAvatarUrl = info->extra_data ? info->extra_data->avatar_code : "",
                    .userName = info->GetName(),
                    .guildAvatarUrl = guild.guild_symbol,
                    .guildName = guild.name};
}

// The popup

void WorldBossLeaderboardPopup::AddListeners() {
    tabBar->InitializeTabs({TabBar::Tab("Guild"), TabBar::Tab("Personal")});
    // The tab is preselected before the listener is added, so this doesn't start a load.
    // OnPropertiesSet makes the first call to OnTabSelect, when the boss id is known.
    tabBar->SelectTab(currentTabIndex, false);
    tabBar->onSelectTab.Add(this, &WorldBossLeaderboardPopup::OnTabSelect);
    btnClose->onClick.Add(this, &WorldBossLeaderboardPopup::UI_Close);
}

// The index is remembered for the next opening. Selecting a tab calls Show each time, so returning
// to a tab refreshes its ranking.
void WorldBossLeaderboardPopup::OnTabSelect(int index) {
    currentTabIndex = index;
    if (index == 0) {
        textTitle->text = "Guild Ranking";
        personalPart->Hide();
        guildPart->Show(Properties().bossId);
    } else if (index == 1) {
        textTitle->text = "Personal Ranking";
        guildPart->Hide();
        personalPart->Show(Properties().bossId);
    }
}

} // namespace game
