#pragma once
#include "game/backend/models/DailyModels.h"
#include "game/meta/menu/quests/Prize.h"

// What the beginner's calendar and the quest window's list of gifts share.

namespace game {

using LoginDays = std::vector<DayRewardData>;

/// The beginner's days while there are any, and the ordinary ones after them.
const LoginDays& GetDailyLoginData(const DailyRewardData& rewards);
/// The same, as last fetched; empty before the first fetch.
LoginDays KnownLoginDays();

inline bool IsClaimable(const DayRewardData& day) {
    return day.can_claim && !day.claimed;
}

/// The hero, the equipment and the items of a day, in this order. Ids that are no numbers and lists of unequal length
/// are left out.
Prizes PrizesOf(const DayRewardData& day);

/// Claims a day and fetches the days anew. If that fetch fails, the day is marked as claimed in `KnownLoginDays`.
engine::Task<ClaimDailyRewardData> ClaimLoginGift(int day);

} // namespace game
