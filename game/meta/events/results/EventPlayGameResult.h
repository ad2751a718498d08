#pragma once
#include "game/backend/models/EventModels.h"
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"

namespace game {

class EventPlayGameResultPart;

/// Shows the player's rank in an ended race or survival, and claims its reward. Offer the result under the event's
/// `EventID`.
class EventPlayGameResultPopupController final : public IEventLeaderboardRewardPopupController {
public:
    void OnSetProperties(const EventLeaderboardRewardPopupPropertyData& properties) override;
    void OnClaimAction() override;

    /// For an event that the manager may no longer list by the time it is shown.
    std::shared_ptr<BaseEventModel> data;

private:
    /// Gives what the rank earns: none without an own row, or without a reward for it.
    engine::Task<std::optional<DataEventLeaderboardReward>> LoadData();
    void StartLoad();
    void ProcessClaim();

    TypeEventGameName type{};
    engine::Ref<EventPlayGameResultPart> leaderboardPart;
    std::optional<engine::Task<std::optional<DataEventLeaderboardReward>>> rankLoad;
};

} // namespace game
