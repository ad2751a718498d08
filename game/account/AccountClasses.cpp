/*
 * Connects the account screens to the rest of the game: it fills in two hooks that the backend's
 * shared objects hold, then registers the login, ad, payment and tracking classes so that layouts
 * can name them.
 */
#include "game/account/AccountClasses.h"
#include "engine/assets/Classes.h"
#include "game/account/ads/AdService.h"
#include "game/account/login/LinkHandlerForText.h"
#include "game/account/login/LoginWindow.h"
#include "game/account/payments/InAppProductConfig.h"
#include "game/account/tracking/TrackingManager.h"
#include "game/account/tracking/UITrackers.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/core/OpenRequests.h"
#include "game/session/CatchUp.h"
#include "game/session/SpecialExtensionGame.h"

namespace game {

void AddAccountClasses(engine::Classes& classes) {
    // The hooks are set here so that their holders need not know the session code they lead to.
    errorScreens->goToInitSource = SpecialExtensionGame::GoToInitSource;
    // Starts the catch-up as a task of its own; whoever calls the hook doesn't wait for its end.
    connectionServices->catchUp = [] { Start(CatchUp()); };

    classes.Add<ChooseAgePanel>();
    classes.Add<GuestNoticePanel>();
    classes.Add<LinkHandlerForText>();
    classes.Add<LoginKovexIDPanel>();
    classes.Add<LoginPanel>();
    classes.Add<LoginWindow>();
    classes.Add<LogoutPanel>();
    classes.Add<TapToPlayPanel>();
    classes.Add<TermPolicyPanel>();
    classes.Add<TogglePassword>();
    classes.Add<AdService>();
    classes.Add<InAppProductConfig>();
    classes.Add<ScriptableAdUnitConfig>();
    classes.Add<TrackingManager>();
    classes.Add<UI_ButtonTracker>();
    classes.Add<UI_ScreenTracker>();
    classes.Add<UI_ViewTracker>();
}

} // namespace game
