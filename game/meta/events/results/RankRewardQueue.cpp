/*
 * Keeps the results of ended events in a line and shows them one by one. The first offer into an
 * empty queue starts a coroutine, which waits for a free screen, opens the popup for the front
 * result, and removes that result once the screen is free again. Listeners for the lobby's opening
 * and for scene changes hold the queue back while the player leaves, and lift the withholding of
 * failed events.
 */
#include "game/meta/events/results/RankRewardQueue.h"

#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "game/core/Logger.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/windows/OverlayUI.h"

#include <algorithm>

using namespace engine;

namespace game {

RankRewardQueue* RankRewardQueue::Instance() {
    return FindFirst<RankRewardQueue>();
}

void RankRewardQueue::OnCreated() {
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::OpenWindow, this, &RankRewardQueue::OnOpenWindow);
    bus.RegisterListener(EventID::SceneStartLoading, this, &RankRewardQueue::OnSceneStartLoading);
}

void RankRewardQueue::Offer(std::string eventId, std::shared_ptr<EventLeaderboardRewardPopupProperties> record) {
    // The result on show is still at the front of `results`, so a second offer of it is refused
    // here too.
    if (withheld.contains(eventId) || std::ranges::count(results, eventId, &Result::eventId) > 0) return;
    results.push_back({std::move(eventId), std::move(record)});
    // A size of 1 means the queue was empty and no loop was running. Later offers are picked up by
    // the running loop; starting another would open two popups at once.
    if (results.size() == 1) Start(ShowResults());
}

Task<> RankRewardQueue::ShowResults() {
    auto isFree = [this] { return IsScreenFree(); };
    co_await Until(isFree);
    for (; !results.empty(); results.pop_front()) {
        try {
            SpecialExtensionUI::ShowAfPopup(UINameType::EventLeaderboardRewardPopup, results.front().record);
        } catch (const std::exception& failure) {
            Logger::LogException(failure);
        }
        // Also reached when opening threw, so a broken record is dropped and the next one gets its
        // turn.
        co_await Until(isFree);
    }
}

/// A slow server tells of a result when the player has long gone elsewhere.
bool RankRewardQueue::IsPlayerAmongEvents() {
    BaseUIManager& menu = *GetComponent<BaseUIManager>();
    const WindowScreen* current = menu.GetCurrentOpeningWindow();
    return current && current->IsActive() &&
           (current == menu.GetWindow(UINameType::MainMenuWindow) ||
            current == menu.GetWindow(UINameType::WorldBossWindow));
}

bool RankRewardQueue::IsScreenFree() {
    if (!IsPlayerAmongEvents() || isLeaving || (pendingClaim && pendingClaim->IsRunning())) return false;
    // A missing manager or window counts as not shown, so a popup that was never created doesn't
    // block the queue.
    auto shows = [](BaseUIManager* manager, UINameType name) {
        const WindowScreen* screen = manager ? manager->GetWindow(name) : nullptr;
        return screen && screen->IsActive();
    };
    OverlayUI* overlay = OverlayUI::Instance().Get();
    return !shows(overlay, UINameType::EventLeaderboardRewardPopup) &&
           !shows(overlay, UINameType::RewardCollectedPopup) &&
           !shows(GetComponent<BaseUIManager>(), UINameType::TrophyRewardPopup);
}

void RankRewardQueue::OnOpenWindow(const OpenWindowEventData& request) {
    if (request.windowType != UINameType::MainMenuWindow) return;
    withheld.clear();
    isLeaving = false; // the next scene may have failed to load
}

void RankRewardQueue::OnSceneStartLoading() {
    // The popup lies in the overlay, which would take it along into the next scene.
    isLeaving = true;
    if (OverlayUI::Instance()) OverlayUI::Instance()->CloseWindow(UINameType::EventLeaderboardRewardPopup);
}

} // namespace game
