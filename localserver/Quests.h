#pragma once
#include "localserver/World.h"

namespace localserver {

/// How far a player has come with something that gives a reward once it is done.
class Progress {
public:
    Progress(const Counter& count, std::int32_t goal) : count(count), goal(goal) {}

    void Add(std::int32_t times);
    /// Refuses what is not done or was claimed before.
    void Claim();

    bool IsClaimed() const { return count == claimed; }
    bool CanClaim() const { return count >= goal; }
    std::int32_t Shown() const { return IsClaimed() ? goal : std::min<std::int32_t>(count, goal); }

private:
    static constexpr std::int32_t claimed = -1; // in place of the count
    Counter count;
    std::int32_t goal;
};

/// Counts something that the player did for all quests and achievements that ask for it.
void CountForQuests(World& world, Account& player, game::DailyQuestType what, std::int32_t times = 1);
void CountForQuests(World& world, Account& player, Deed what, std::int32_t times = 1);
/// The player has looked in today. Only the first call of a day counts.
void CountVisit(World& world, Account& player);

} // namespace localserver
