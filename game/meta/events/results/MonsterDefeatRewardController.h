#pragma once
#include "game/backend/models/EventModels.h"
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"

namespace game {

struct MonsterDefeatEventGuildLeaderboardRewardPopupProperties : EventLeaderboardRewardPopupPropertyData {
    std::shared_ptr<ModelApiMonsterDefeat> data;
};

/// Shows the player's rank in an ended monster-defeat event, and claims its reward. The popup stays until the reward
/// popup over it has closed. Offer the result under the event's `EventID`.
class MonsterDefeatEventGuildLeaderboardRewardPopupController final : public IEventLeaderboardRewardPopupController {
public:
    void OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) override;
    void OnClaimAction() override;

private:
    /// Gives what the rank earns: none without an own row, or without a reward for it.
    engine::Task<std::optional<MonsterItemRewardData>> LoadRank();
    void ShowRank(int rank, const std::optional<MonsterItemRewardData>& reward);
    void StartClaim();

    std::shared_ptr<ModelApiMonsterDefeat> event;
    std::optional<engine::Task<std::optional<MonsterItemRewardData>>> rankLoad;
};

} // namespace game
