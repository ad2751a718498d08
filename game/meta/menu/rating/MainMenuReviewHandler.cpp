/*
 * Waits out the configured intervals one after another and shows the rating prompt at the end of
 * each, if the main menu window is then in front. The start and index of the running interval
 * belong to the app and not to the handler, so a cancelled wait resumes with the time that is
 * left. Activating restarts the wait, disabling cancels it, and agreeing to rate ends it for good.
 */
#include "game/meta/menu/rating/MainMenuReviewHandler.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Preferences.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

std::int64_t NowInMilliseconds() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(App::Current().GetClock().Uptime()).count();
}

/// Begins with its first use, when the lobby is first shown.
struct RatingSchedule {
    bool hadReviewed = preferences->GetInteger(MainMenuReviewHandler::HAD_REVIEW) == 1;
    std::int64_t lastCheckAppReviewed = NowInMilliseconds(); // the start of the interval that runs
    std::size_t currentCheckReviewTime = 0;                  // its index
};
const PerApp<RatingSchedule> ratingSchedule;

Task<> TellHandler(void (MainMenuReviewHandler::*order)()) {
    co_await Until([] { return MainMenuReviewHandler::TryInstance() != nullptr; });
    (MainMenuReviewHandler::Instance().*order)();
}

bool IsLobbyInFront() {
    auto* manager = FindFirst<MainMenuUiManager>();
    const WindowScreen* window = manager ? manager->GetCurrentOpeningWindow() : nullptr;
    return window && window->IsActive() && window->ScreenName() == EnumName(UINameType::MainMenuWindow);
}

} // namespace

void MainMenuReviewHandler::Activate() {
    Start(TellHandler(&MainMenuReviewHandler::ActiveReviewChecking));
}

void MainMenuReviewHandler::Disable() {
    Start(TellHandler(&MainMenuReviewHandler::DisableReviewChecking));
}

void MainMenuReviewHandler::SetReviewed() {
    preferences->SetInteger(HAD_REVIEW, 1);
    ratingSchedule->hadReviewed = true;
    // The loop reads the flag only between waits, so a running wait has to be cancelled as well.
    if (MainMenuReviewHandler* handler = TryInstance()) handler->waiting.Cancel();
}

void MainMenuReviewHandler::ActiveReviewChecking() {
    Log::Info("active review checking");
    Start(CheckReview(waiting.Restart()));
}

void MainMenuReviewHandler::DisableReviewChecking() {
    Log::Info("disable review checking");
    waiting.Cancel();
}

Task<> MainMenuReviewHandler::CheckReview(CancelToken cancel) {
    const RatingSchedule& schedule = *ratingSchedule;
    const std::vector<float> minutes = ratingConfig->ratingTimes;
    while (!schedule.hadReviewed && !minutes.empty()) {
        // Past the end of the list the last entry repeats: with 5 and 10, index 2 still gives 10
        // minutes, or 600,000 ms.
        const double interval = minutes[std::min(schedule.currentCheckReviewTime, minutes.size() - 1)] * 60'000.0;
        const auto elapsed = static_cast<double>(NowInMilliseconds() - schedule.lastCheckAppReviewed);
        // After 4 of 5 minutes, 60,000 ms remain. An interval that ran out during a cancelled wait
        // needs none.
        if (elapsed < interval) co_await DelayMs(interval - elapsed, TimeKind::Unscaled, cancel);
        co_await RefreshReview(cancel);
    }
}

Task<> MainMenuReviewHandler::RefreshReview(CancelToken cancel) {
    // The next interval starts before the window is checked, so a prompt skipped outside the lobby
    // is not made up for until that interval ends.
    ratingSchedule->lastCheckAppReviewed = NowInMilliseconds();
    ++ratingSchedule->currentCheckReviewTime;
    co_await Delay(0.25, TimeKind::Scaled, cancel);
    if (IsLobbyInFront()) SpecialExtensionUI::ShowAfPopup(UINameType::AppRatingWindow);
}

} // namespace game
