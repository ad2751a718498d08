#include "engine/core/Random.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Quests.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

/// Everything that a day, or a piece of the wheel, gives.
Things RewardsOf(const auto& entry) {
    Things things = Paired(entry.item_ids, entry.item_values, entry.item_rarities);
    auto equipment = Paired(entry.equipment_ids, entry.equipment_values, entry.equipment_rarities);
    std::ranges::copy(equipment, std::back_inserter(things));
    if (!entry.hero_id.empty()) things.push_back({.id = ContentId(entry.hero_id)});
    return things;
}

std::vector<ClaimedDailyRewardData> Listed(const Things& things) {
    std::vector<ClaimedDailyRewardData> rewards;
    for (const Thing& thing : things) {
        rewards.push_back({.id = std::to_string(thing.id), .amount = thing.amount, .rarity = thing.rarity});
    }
    return rewards;
}

// Daily rewards: one day of a track can be claimed each day. The beginner's track comes first.

enum Login : std::int32_t { NotClaimed, BeginnerClaimed, DailyClaimed };

struct Track {
    const std::vector<DayRewardData>& days;
    Login kind{};
    Counter counter;          // of the claimed days
    std::int32_t claimed = 0; // days of this round
};

/// Whether the hero of a gift comes as gems. What was claimed goes on showing what it gave.
bool ComesAsGems(Call& call, const std::string& hero, bool isClaimed) {
    if (hero.empty()) return false;
    return isClaimed ? Counter(call.Player(), "gems for:" + hero, Per::Week) > 0
                     : HasHero(call.world, call.Player(), ContentId(hero));
}

void NoteGems(Call& call, const std::string& hero) {
    if (ComesAsGems(call, hero, false)) Counter(call.Player(), "gems for:" + hero, Per::Week) = 1;
}

Counter LoginOf(Call& call) {
    return Counter(call.Player(), "login", Per::Day);
}

Track TrackOf(Call& call) {
    const DailyOffer& offer = call.world.GetOffers().daily;
    Login today = static_cast<Login>(std::int32_t(LoginOf(call)));
    Counter beginner(call.Player(), "beginner days");
    // The last day stays to be seen until midnight.
    if (beginner < std::ssize(offer.beginner) || today == BeginnerClaimed) {
        return {offer.beginner, BeginnerClaimed, beginner, beginner};
    }
    Counter daily(call.Player(), "days");
    bool beginsAnew = today == NotClaimed && daily >= std::ssize(offer.daily);
    return {offer.daily, DailyClaimed, daily, beginsAnew ? 0 : std::int32_t(daily)};
}

std::vector<DayRewardData> DaysOf(Call& call, const Track& track) {
    std::int32_t claimed = track.claimed;
    bool isOpen = LoginOf(call) == NotClaimed;
    std::vector<DayRewardData> days = track.days;
    for (std::size_t i = 0; i < days.size(); i++) {
        days[i].claimed = std::cmp_less(i, claimed);
        days[i].can_claim = isOpen && std::cmp_equal(i, claimed);
        if (!ComesAsGems(call, days[i].hero_id, days[i].claimed)) continue;
        const Thing gems = GemsFor(call.world, ContentId(std::exchange(days[i].hero_id, "")));
        days[i].item_ids.push_back(std::to_string(gems.id));
        days[i].item_values.push_back(gems.amount);
        days[i].item_rarities.push_back(1);
    }
    return days;
}

Answer GetDailyRewards(Call& call) {
    Track track = TrackOf(call);
    DailyRewardData data{.today = track.claimed + 1, .now = call.world.Now() * 1000};
    (track.kind == DailyClaimed ? data.daily_rewards : data.beginner_rewards) = DaysOf(call, track);
    return Data(data);
}

Answer ClaimDailyReward(Call& call) {
    Track track = TrackOf(call);
    auto wanted = call.Get<std::int32_t>("day");
    std::vector<DayRewardData> days = DaysOf(call, track);
    const DayRewardData* chosen = Find(days, wanted, &DayRewardData::day);
    if (!chosen || !chosen->can_claim) throw Refusal("This reward can't be claimed now");
    std::int32_t claimed = track.claimed + 1;
    track.counter = claimed;
    LoginOf(call) = track.kind;
    NoteGems(call, track.days[track.claimed].hero_id);
    CountVisit(call.world, call.Player()); // the quest leads here when the day turned while the menu was open
    Things rewards = RewardsOf(*chosen);
    Give(call.world, call.Player(), rewards);
    return Data(ClaimDailyRewardData{.id = call.world.NewId(),
                                     .user_id = call.Player().Id(),
                                     .days = claimed,
                                     .day = wanted,
                                     .data = {.rewards = Listed(rewards)}});
}

// The holiday check-in, which comes again each week

LunarCheckInData CheckInOf(Call& call) {
    Season season = call.world.ThisWeek();
    LunarCheckInData event = call.world.GetOffers().daily.checkIn;
    event.EventId += fmt::format("-{}", season.number);
    event.DateTimeStart = event.ShowTimeStart = season.start;
    event.DateTimeEnd = season.end;
    event.ShowTimeEnd = season.gone;
    std::int32_t claimed = Counter(call.Player(), event.EventId, Per::Week);
    bool isOpen = Counter(call.Player(), "check-in", Per::Day) == 0;
    event.CurrentDay = claimed + (isOpen ? 1 : 0);
    for (std::size_t i = 0; i < event.Rewards.size(); i++) {
        LunarCheckInRewardData& reward = event.Rewards[i];
        reward.IsClaimed = std::cmp_less(i, claimed);
        std::int64_t wait = static_cast<std::int64_t>(i) - claimed + (isOpen ? 0 : 1);
        reward.CanClaimAt = (call.world.Today() + std::max<std::int64_t>(0, wait)) * day;
        // The next day is announced as claimable before its time, so that the player sees a countdown.
        reward.CanClaim = std::cmp_equal(i, claimed) && std::max(reward.CanClaimAt, call.world.Now()) < season.end;
        if (!ComesAsGems(call, reward.heroId, reward.IsClaimed)) continue;
        const Thing gems = GemsFor(call.world, ContentId(std::exchange(reward.heroId, "")));
        reward.ItemRewards.push_back({.ItemID = gems.id, .ItemValue = gems.amount, .ItemRarity = 1});
    }
    return event;
}

Answer GetCheckIns(Call& call) {
    return Data(std::vector{CheckInOf(call)});
}

Answer CheckIn(Call& call) {
    LunarCheckInData event = CheckInOf(call);
    if (call.Get<std::string>("event_id") != event.EventId) throw Refusal("This event is over");
    const auto* reward = Find(event.Rewards, call.Get<std::int32_t>("day"), &LunarCheckInRewardData::Day);
    if (!reward || !reward->CanClaim || call.world.Now() < reward->CanClaimAt) return Status(false);
    Counter(call.Player(), event.EventId, Per::Week)++;
    Counter(call.Player(), "check-in", Per::Day) = 1;
    const auto& offered = call.world.GetOffers().daily.checkIn.Rewards;
    NoteGems(call, offered[reward - event.Rewards.data()].heroId);
    for (const ItemRewardData& item : reward->ItemRewards) {
        Give(call.world, call.Player(), {item.ItemID, item.ItemValue, item.ItemRarity});
    }
    for (const SpeicalShopEquipmentRewardData& item : reward->EquipmentRewards) {
        Give(call.world, call.Player(), {item.EquipmentID, item.EquipmentValue, item.EquipmentRarity});
    }
    Give(call.world, call.Player(), {.id = ContentId(reward->heroId)});
    return Status();
}

// The online gift wheel

const std::string lastRoll = "last roll"; // counts in Unix seconds

OnlineGiftData WheelOf(Call& call) {
    const DailyOffer& offer = call.world.GetOffers().daily;
    OnlineGiftData wheel;
    wheel.data = offer.wheel;
    wheel.max_roll_per_day = offer.rolls;
    wheel.claimed_count = Counter(call.Player(), "rolls", Per::Day);
    wheel.day = static_cast<std::int32_t>(call.world.Today());
    wheel.last_claimed = Counter(call.Player(), lastRoll);
    wheel.next_roll =
        static_cast<std::int32_t>(std::max<std::int64_t>(0, wheel.last_claimed + offer.wait - call.world.Now()));
    wheel.can_roll = wheel.HasSpinEvent() && wheel.next_roll == 0;
    return wheel;
}

Answer GetWheel(Call& call) {
    return Data(WheelOf(call));
}

Answer Roll(Call& call) {
    OnlineGiftData wheel = WheelOf(call);
    if (!wheel.can_roll || wheel.data.empty()) throw Refusal("The wheel can't be turned yet");
    Counter(call.Player(), "rolls", Per::Day)++;
    CountForQuests(call.world, call.Player(), Deed::WheelTurned);
    Counter(call.Player(), lastRoll) = static_cast<std::int32_t>(call.world.Now());
    int piece = Random::Range(0, static_cast<int>(wheel.data.size()));
    Things rewards = RewardsOf(wheel.data[piece]);
    Give(call.world, call.Player(), rewards);
    return Data(OnlineGiftRollResultData{.rewards = Listed(rewards), .reward_id = piece + 1});
}

/// The player has watched an ad instead of waiting.
Answer EnableRoll(Call& call) {
    if (!WheelOf(call).HasSpinEvent()) return Status(false);
    Counter(call.Player(), lastRoll) = 0;
    return Status();
}

Answer HasSeenAd(Call& call) {
    call.Get<std::string>("ads_id");
    Counter(call.Player(), "ads", Per::Day)++;
    return Data(Json::Object());
}

/// Energy and the wheel wait from these moments on.
void BringWaitsBack(World& world) {
    for (const Account& account : world.All<Account>()) {
        const auto roll = account.counts.find(lastRoll);
        const bool hasRolled = roll != account.counts.end() && roll->second.value > World::Now();
        if (!hasRolled && account.profile.last_update_energy <= World::Now()) continue;
        Account& edited = world.Edit(account);
        World::LimitToNow(edited.profile.last_update_energy);
        if (hasRolled) World::LimitToNow(edited.counts[lastRoll].value);
    }
}

constexpr Route dailyRoutes[]{
    {"GET", "v1/daily-reward/today", GetDailyRewards},
    {"POST", "v1/daily-reward/claim-reward", ClaimDailyReward},
    {"GET", "v1/daily-reward/valentine-lunar/reward", GetCheckIns},
    {"POST", "v1/daily-reward/valentine-lunar/checkin", CheckIn},
    {"GET", "v1/online-gift/today", GetWheel},
    {"POST", "v1/online-gift/roll", Roll},
    {"POST", "v1/online-gift/force-enable-roll", EnableRoll},
    {"POST", "v1/ads/seen-ads", HasSeenAd},
};

} // namespace

Family DailyFamily() {
    return {.routes = dailyRoutes, .setBack = BringWaitsBack};
}

} // namespace localserver
