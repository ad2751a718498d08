/*
 * Finds the unclaimed rewards of the current bosses and presents them one at a time, personal ones
 * before those of the guild. ShowWorldBossRewards fills two lists in the shared view model, and
 * CurrentSelectRewardIndex marks the place in whichever list is being walked. Each reward is
 * offered to the RankRewardQueue; claiming it runs the request, shows what was earned and ends in
 * ShowTrophies, which advances the index and calls the next Show function. The chain thus
 * continues from callbacks rather than in a loop.
 */
#include "game/meta/menu/worldboss/WorldBossRewards.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/meta/events/results/RankRewardQueue.h"
#include "game/meta/events/results/WorldBossRewardControllers.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/WorldBossViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

// Declared early because the chain is circular: the claim handlers name these functions, which in
// turn name the handlers.
void ShowPersonalReward();
void ShowGuildReward();

WorldBossViewModel& Chain() {
    return *APIManager::Data().WorldBossViewModel;
}

bool LeadsAGuild() {
    // HasGuild comes first, so the guild is dereferenced only when there is one.
    return SdkGuildHelper::HasGuild() && SdkGuildHelper::IsMasterOfGuild(SdkGuildHelper::GetMyGuild()->_id);
}

// Goes from a running boss to its configuration through extra_data.boss_id: a boss with id 7 and
// boss_id 3 yields the configuration with id 3. Null if the list, the boss or the configuration is
// missing. The pointer leads into the view model's list, so don't keep it across a suspension.
const WorldBossConfigModel* ConfigOfBoss(int bossId) {
    const auto& list = Chain().ListWorldBosses;
    if (!list) return nullptr;
    const WorldBossConfigModel* found = nullptr;
    for (const WorldBossModel& boss : list->current_bosses) {
        const auto config = std::ranges::find(list->all_boss, boss.extra_data.boss_id, &WorldBossConfigModel::id);
        if (boss.id == bossId && config != list->all_boss.end()) found = &*config;
    }
    return found;
}

/// A boss whose request fails is passed over; its reward is offered at the next visit.
template <class Reward>
Task<std::vector<std::pair<int, Reward>>>
ClaimableRewards(Task<Reward> (WorldBossViewModel::*ask)(std::int32_t, CancelToken) const, CancelToken cancel) {
    // Held in locals because the loop suspends at each request and shouldn't read the view model's
    // member again in between.
    const auto bosses = APIManager::Data().WorldBossViewModel;
    const auto list = bosses->ListWorldBosses;
    std::vector<std::pair<int, Reward>> claimable;
    if (!list) co_return claimable;
    for (const WorldBossModel& boss : list->current_bosses) {
        const auto reward = co_await Logged((*bosses.*ask)(boss.id, {})).Within(cancel);
        if (reward && reward->show_claim) claimable.emplace_back(boss.id, *reward);
    }
    co_return claimable;
}

/// Announces the trophies to members of a guild, who alone earn them, and then moves on to the next reward.
void ShowTrophies(int trophies, void (*showNext)()) {
    // The index must move before showNext, which would otherwise offer the same reward again.
    const auto moveOn = [showNext] {
        ++Chain().CurrentSelectRewardIndex;
        showNext();
    };
    if (!SdkGuildHelper::HasGuild()) return moveOn();
    auto record = std::make_shared<TrophyRewardPopupProperties>();
    record->trophy = trophies;
    record->OnClose = moveOn;
    SpecialExtensionUI::ShowAfWindow(UINameType::TrophyRewardPopup, record);
}

Task<> OnWorldBossPersonalRewardClaimed(int bossId, WorldBossPersonalRewardModel earned) {
    RewardCollectedPopupProperties given;
    Prizes prizes;
    for (const RankingRewardItemModel& reward : ReadableRewards(earned.reward)) {
        // The reference holds only until the next emplace_back, which may move the elements.
        // Prizes of other kinds don't appear in the popup but are still passed to
        // ReloadAfterClaim.
        const Prize& prize = prizes.emplace_back(Prize::Of(reward.itemId, reward.itemCount, reward.rarity));
        if (prize.kind == TypeResource::NormalItem) given.items.emplace_back(prize.id, prize.amount);
        if (prize.kind == TypeResource::Equipment) given.AddEquipment(prize.id, prize.rarity, prize.amount);
    }
    {
        // The scope ends the loading display before the popup opens. If the claim throws, neither
        // the popup nor the step to the next reward follows.
        ApiLoading loading;
        co_await Chain().ClaimPersonalReward(bossId);
        co_await ReloadAfterClaim(prizes);
    }
    given.OnClose = [trophies = earned.reward.trophies] { ShowTrophies(trophies, ShowPersonalReward); };
    // With nothing to show, no popup would ever be closed, so the callback is called directly to
    // keep the chain going.
    if (given.items.empty() && given.equipments.empty()) co_return given.OnClose();
    RewardCollectedPopup::Open(std::move(given));
}

// A guild reward announces only trophies, so there are no prizes to pass on for the reload.
Task<> OnWorldBossGuildRewardClaimed(int bossId, WorldBossGuildRewardModel earned) {
    {
        ApiLoading loading;
        co_await Chain().ClaimGuildReward(bossId);
        co_await ReloadAfterClaim({});
    }
    ShowTrophies(earned.reward.Trophies, ShowGuildReward);
}

template <class Controller, class Reward>
void ShowRewardWindow(const std::pair<int, Reward>& entry, std::string subtitle, int remainRewards,
                      Task<> (*claim)(int, Reward)) {
    const WorldBossConfigModel* config = ConfigOfBoss(entry.first);
    RankRewardQueue* queue = RankRewardQueue::Instance();
    if (!config || !queue) return;

    auto data = std::make_shared<WorldBossRewardPopupProperties<Reward>>();
    data->Title = "World Boss/ " + config->boss_name;
    data->Subtitle = subtitle;
    data->TableTitle = "Leaderboard";
    data->bossId = entry.first;
    data->remainRewards = remainRewards;
    data->rewardModel = entry.second;

    auto record = std::make_shared<EventLeaderboardRewardPopupProperties>();
    record->properties = data;
    record->controller = std::make_shared<Controller>();
    // entry is captured by value: it refers to an element of the view model's list, which may be
    // replaced before the player claims.
    record->onRewardClaimed = [queue = Ref(queue), entry, claim] {
        queue->HoldDuring(Shown(claim(entry.first, entry.second)));
    };
    // The subtitle keeps the personal and the guild reward of one boss apart in the key.
    queue->Offer(fmt::format("world boss {}: {}", entry.first, subtitle), record);
}

void ShowPersonalReward() {
    WorldBossViewModel& chain = Chain();
    // The casts keep the subtraction signed. With three personal rewards, index 1 and two guild
    // rewards, a guild master sees 3 - 1 + 2 = 4 remaining; anyone else sees 2.
    int remaining = static_cast<int>(chain.PersonalRewards.size()) - chain.CurrentSelectRewardIndex;
    if (remaining <= 0) {
        // Both lists share the index, so it must return to 0 before the guild rewards are walked.
        chain.CurrentSelectRewardIndex = 0;
        return ShowGuildReward();
    }
    if (LeadsAGuild()) remaining += static_cast<int>(chain.GuildRewards.size());
    ShowRewardWindow<WorldBossEventPersonalLeaderboardRewardPopupController>(
        chain.PersonalRewards[chain.CurrentSelectRewardIndex], "Personal Ranking Reward", remaining,
        OnWorldBossPersonalRewardClaimed);
}

void ShowGuildReward() {
    WorldBossViewModel& chain = Chain();
    const int remaining = static_cast<int>(chain.GuildRewards.size()) - chain.CurrentSelectRewardIndex;
    // The chain ends here, also for members who don't lead their guild.
    if (remaining <= 0 || !LeadsAGuild()) return;
    ShowRewardWindow<WorldBossEventGuildLeaderboardRewardPopupController>(
        chain.GuildRewards[chain.CurrentSelectRewardIndex], "Guild Ranking Reward", remaining,
        OnWorldBossGuildRewardClaimed);
}

} // namespace

Task<> ShowWorldBossRewards(CancelToken cancel) {
    auto personal = co_await ClaimableRewards(&WorldBossViewModel::GetPersonalRewardData, cancel);
    auto ofGuild = co_await ClaimableRewards(&WorldBossViewModel::GetGuildRewardData, cancel);
    // Both lists are complete before the shared state is touched, so lists and index change
    // together with no suspension in between.
    Chain().PersonalRewards = std::move(personal);
    Chain().GuildRewards = std::move(ofGuild);
    Chain().CurrentSelectRewardIndex = 0;
    ShowPersonalReward();
}

} // namespace game
