/*
 * Picks the login gifts out of the fetched reward data, turns a day into prizes and claims a day.
 * Beginner rewards replace the daily ones as long as there are any, and reading and marking follow
 * the same rule, so a claim marks the list that is shown.
 */
#include "game/meta/menu/quests/LoginGifts.h"

#include "engine/core/Loop.h"
#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/session/APIData.h"
#include "game/session/DailyRewardViewModel.h"

using namespace engine;

namespace game {

const LoginDays& GetDailyLoginData(const DailyRewardData& rewards) {
    return rewards.beginner_rewards.empty() ? rewards.daily_rewards : rewards.beginner_rewards;
}

// Returns a copy that callers may sort freely, and an empty list before any data is known.
LoginDays KnownLoginDays() {
    const auto& rewards = APIManager::Data().DailyRewardViewModel->dailyRewardData;
    return rewards ? GetDailyLoginData(*rewards) : LoginDays();
}

Prizes PrizesOf(const DayRewardData& day) {
    Prizes prizes;
    auto add = [&](const std::string& id, Prize prize) {
        const auto number = ParseNumber<int>(id);
        // An id that is not a number is dropped, so a day can yield fewer prizes than it has ids.
        if (!number) return;
        prize.id = *number;
        prizes.push_back(prize);
    };
    add(day.hero_id, {.kind = TypeResource::Hero});
    // Ids and rarities belong together by position. Two ids with one rarity cannot be paired, so
    // all equipment is skipped, while the hero and items still count.
    if (day.equipment_ids.size() == day.equipment_rarities.size()) {
        for (std::size_t i = 0; i < day.equipment_ids.size(); i++) {
            add(day.equipment_ids[i], {.kind = TypeResource::Equipment, .rarity = day.equipment_rarities[i]});
        }
    }
    if (day.item_ids.size() == day.item_values.size()) {
        for (std::size_t i = 0; i < day.item_ids.size(); i++) {
            add(day.item_ids[i], {.kind = TypeResource::NormalItem, .amount = day.item_values[i]});
        }
    }
    return prizes;
}

static void MarkDayAsClaimed(DailyRewardData& rewards, int claimedDay) {
    for (DayRewardData& day : rewards.beginner_rewards.empty() ? rewards.daily_rewards : rewards.beginner_rewards) {
        if (day.day != claimedDay) continue;
        // Both flags change together, because GetCurrentDayInWeek passes over a day that has both
        // set.
        day.claimed = true;
        day.can_claim = false;
    }
}

Task<ClaimDailyRewardData> ClaimLoginGift(int day) {
    const auto gifts = APIManager::Data().DailyRewardViewModel;
    ClaimDailyRewardData answer = co_await gifts->ClaimDailyRewardData(day);
    // Marked before the fetch, so the day counts as claimed even if no newer data arrives.
    if (gifts->dailyRewardData) MarkDayAsClaimed(*gifts->dailyRewardData, day);
    // The fetch is not awaited itself: a newer one would cancel it, and this claim along with it.
    const auto fetching = Logged(gifts->GetDailyRewardData());
    co_await Until([&] { return !fetching.IsRunning(); });
    co_return answer;
}

} // namespace game
