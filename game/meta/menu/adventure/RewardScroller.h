#pragma once
#include "engine/ui/ScrollView.h"

namespace game {

struct ChallengeReward;

/// What a challenge or a place in its ranking gives, as a strip of tiles. Its content holds one `RewardCell` to copy.
class RewardScroller final : public engine::ScrollView {
public:
    REFLECT_DERIVED(RewardScroller, ScrollView)

    /// Equipment first, then items.
    void UpdateItem(const ChallengeReward& reward, bool isClaim);
};

} // namespace game
