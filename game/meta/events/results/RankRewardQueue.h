#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <deque>
#include <memory>
#include <set>
#include <string>

namespace game {

struct EventLeaderboardRewardPopupProperties;
struct OpenWindowEventData;

/// Shows the results of events in `EventLeaderboardRewardPopup`, one at a time: each waits until the one before and its
/// reward popups have closed, and until the player is in the lobby or with the world bosses. Lies beside the main
/// menu's manager and ends with it, so no result opens over a battle.
class RankRewardQueue final : public engine::Component {
public:
    REFLECT(RankRewardQueue)

    /// None outside the main menu.
    static RankRewardQueue* Instance();

    /// Does nothing for an event that is shown, waits or is withheld.
    void Offer(std::string eventId, std::shared_ptr<EventLeaderboardRewardPopupProperties> record);
    /// For an event whose claim has failed: it isn't offered again until the lobby next loads.
    void Withhold(std::string eventId) { withheld.insert(std::move(eventId)); }
    /// For a claim that goes on after the popup has closed: the next result waits for it.
    void HoldDuring(engine::Task<bool> claim) { pendingClaim = std::move(claim); }

    void OnCreated() override;

private:
    struct Result {
        std::string eventId;
        std::shared_ptr<EventLeaderboardRewardPopupProperties> record;
    };

    engine::Task<> ShowResults();
    bool IsPlayerAmongEvents();
    bool IsScreenFree();
    void OnOpenWindow(const OpenWindowEventData& request);
    void OnSceneStartLoading();

    std::deque<Result> results; // the first is shown, or about to be
    std::set<std::string> withheld;
    std::optional<engine::Task<bool>> pendingClaim;
    bool isLeaving = false;
};

} // namespace game
