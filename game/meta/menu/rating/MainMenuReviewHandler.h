#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/AppRatingConfig.h"
#include "game/core/Singleton.h"

#include <string_view>

namespace game {

/// Asks players in the lobby to rate the game, at the intervals of `ratingConfig`, until they agree. The schedule lasts
/// as long as the game runs, and time outside the lobby counts.
class MainMenuReviewHandler final : public helper::Singleton<MainMenuReviewHandler> {
public:
    static constexpr std::string_view HAD_REVIEW = "had_reviewed"; // the preference; 1 once the player has agreed

    engine::Ref<AppRatingConfig> ratingConfig;
    REFLECT(MainMenuReviewHandler, ratingConfig)

    // Without a handler, both wait for one.
    static void Activate();
    static void Disable();
    /// No more prompts, also after a restart.
    static void SetReviewed();

    void ActiveReviewChecking();
    void DisableReviewChecking();

    void OnDisabled() override { DisableReviewChecking(); }

private:
    engine::Task<> CheckReview(engine::CancelToken cancel);
    engine::Task<> RefreshReview(engine::CancelToken cancel);

    engine::CancelSource waiting;
};

/// Stops the wait for the next prompt when its screen comes.
class MainMenuReviewCancel final : public engine::Component {
public:
    REFLECT(MainMenuReviewCancel)

    void OnEnabled() override { MainMenuReviewHandler::Disable(); }
};

} // namespace game
