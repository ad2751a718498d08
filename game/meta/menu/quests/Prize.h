#pragma once
#include "engine/core/Task.h"
#include "game/core/GameItemIDHelper.h"

#include <string_view>
#include <vector>

namespace game {

class RewardCell;
class RewardItem;
struct ClaimedDailyRewardData;

/// One thing that a gift, a quest or a mail gives.
struct Prize {
    TypeResource kind = TypeResource::None; // none: nothing that the game can show
    int id = 0;
    int amount = 1; // of an item
    int rarity = 0; // of equipment; 0: that of its row

    /// Tells the kind by the id.
    static Prize Of(std::string_view id, int amount, int rarity = 0);
    static Prize Of(int id, int amount, int rarity = 0);

    // A prize that can't be shown hides the tile.
    void ShowIn(RewardCell& cell, bool isClaimed) const;
    void ShowIn(RewardItem& tile, bool isClaimed) const;
};
using Prizes = std::vector<Prize>;

/// What a daily gift or the wheel gave. The first digit of an id tells the kind; a missing rarity is 1.
Prizes PrizesIn(const std::vector<ClaimedDailyRewardData>& rewards);
/// Opens the reward popup, unless there is nothing to show in it.
void PresentPrizes(const Prizes& prizes, int trophies = 0);
/// Fetches what a claim has changed, for the header bar, the bag and the roster. Failures are only logged.
engine::Task<> ReloadAfterClaim(Prizes prizes);

} // namespace game
