/*
 * Handles the rating window's buttons and the store's review form, which gives way to the store's
 * page when it can't be requested or shown.
 */
#include "game/meta/menu/rating/AppRatingWindow.h"

#include "engine/services/Services.h"
#include "engine/ui/Image.h"
#include "game/account/services/DevelopObjectManager.h"
#include "game/backend/core/Failures.h"
#include "game/meta/menu/rating/MainMenuReviewHandler.h"

using namespace engine;

namespace game {

void AppRatingWindow::AddListeners() {
    buttonCancel->onClick.Add(this, &AppRatingWindow::UI_Close);
    btnClose->onClick.Add(this, &AppRatingWindow::UI_Close);
    buttonRateNow->onClick.Add(this, &AppRatingWindow::OnClickRateNow);
    for (std::size_t place = 0; place < buttonStars.size(); ++place) {
        // Places count from 0 and stars from 1: a click on the third button has place 2 and lights
        // places 0 to 2.
        buttonStars[place]->onClick.Add(this, [this, place] { SetPickedStars(place + 1); });
    }
}

void AppRatingWindow::SetPickedStars(std::size_t count) {
    for (std::size_t place = 0; place < buttonStars.size(); ++place) {
        buttonStars[place]->GetComponent<Image>()->sprite = place < count ? pressStar : unPressStar;
    }
}

void AppRatingWindow::OnClickRateNow() {
    // Without a controller no form is asked for, but the review still counts as done.
    if (ReviewController* controller = ReviewController::TryInstance()) controller->RateAndReview();
    MainMenuReviewHandler::SetReviewed();
    UI_Close();
}

void ReviewController::DirectlyOpen() {
    DevelopObjectManager::OnGoToUpdate();
}

// The player is told of no failure of the form; the store's page takes its place.
static void IgnoreFormFailure(const std::exception&) {}

Task<> ReviewController::RequestReview() {
    const CancelToken cancel = requesting.Restart();
    hasReviewInfo = co_await Reported(services->reviews.Request(), IgnoreFormFailure).Within(cancel);
}

Task<> ReviewController::LaunchReview() {
    if (!hasReviewInfo) co_await RequestReview();
    // The exchange uses the info up, so the next launch requests it anew; if the request just made
    // has failed, the store's page opens.
    if (!std::exchange(hasReviewInfo, false)) co_return DirectlyOpen();
    if (!co_await Reported(services->reviews.Show(), IgnoreFormFailure)) DirectlyOpen();
}

} // namespace game
