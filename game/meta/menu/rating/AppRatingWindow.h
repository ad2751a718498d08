#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "game/core/Singleton.h"

#include <string>
#include <vector>

namespace game {

/// Asks the player to rate the game. Its stars are only for show: the rating is given at the platform.
class AppRatingWindow final : public engine::WindowController<> {
public:
    engine::Ref<engine::Button> buttonCancel, buttonRateNow, btnClose;
    std::vector<engine::Ref<engine::Button>> buttonStars; // each beside an `Image`
    std::string unPressStar = "star-outline", pressStar = "star";
    REFLECT_DERIVED(AppRatingWindow, WindowScreen, buttonCancel, buttonRateNow, btnClose, buttonStars, unPressStar,
                    pressStar)

    void SetPickedStars(std::size_t count);
    void OnClickRateNow();

    void AddListeners() override;
    void OnEnabled() override { SetPickedStars(0); }
};

/// Leads to the platform's rating form, or to the game's page in the store when the form fails.
class ReviewController final : public helper::PersistentSingleton<ReviewController> {
public:
    REFLECT(ReviewController)

    void RateAndReview() { Start(LaunchReview()); }
    static void DirectlyOpen();

    void OnStarted() override { Start(RequestReview()); }

private:
    engine::Task<> RequestReview();
    engine::Task<> LaunchReview();

    bool hasReviewInfo = false; // serves one launch
    engine::CancelSource requesting;
};

} // namespace game
