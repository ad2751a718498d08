#include "game/account/login/LoginPanel.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Text.h"
#include "game/backend/core/DeviceGuest.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

namespace game {

void LoginPanel::OnCreated() {
    btnLoginAsGuest->onClick.Add(this, &LoginPanel::PlayAsGuest);
    btnIgnoreLogin->onClick.Add(this, [this] { OnIngoreLogin.Post(); });
    btnIgnoreLogin->GetObject().SetActive(false);
    panelLoginKovexID->OnLoginSuccess.Add(this, &LoginPanel::LoginSuccess);
}

void LoginPanel::Open() {
    APanel::Open();
    const LoginSavedData saved = LoginSavedDataHerlper::GetSavedData();
    if (saved.isShowPolicy) {
        panelTermPolicy->Open();
    } else {
        panelTermPolicy->Close();
    }
    const std::string guest = DeviceGuest::Get().name;
    btnLoginAsGuest->GetInChildren<engine::Text>(true)->text =
        guest.empty() ? "PLAY AS GUEST" : "Play on as " + engine::EscapeMarkup(guest);
    panelLoginKovexID->Open();
    panelLoginKovexID->ipfLogin->SetText(saved.lastEmail);
    panelChooseAge->Close();
    Start(SdkGuildHelper::Logout());
}

void LoginPanel::PlayAsGuest() {
    if (!DeviceGuest::Get().name.empty()) return OnPlayOnAsGuest.Post();
    const std::string email = LoginSavedDataHerlper::GetSavedData().lastEmail;
    if (email.empty()) return panelGuestNotice->Open();
    // A login runs out after some weeks. Who comes back then isn't to take the new guest's game for what is left.
    SpecialExtensionUI::ShowConfirm({.message = fmt::format("Your heroes wait for {}.\nSign in to play on with them. "
                                                            "A guest begins anew.",
                                                            engine::EscapeMarkup(email)),
                                     .title = "Welcome back",
                                     .textConfirm = "Sign in", // the form is behind the popup
                                     .textCancel = "New guest",
                                     .onCancel =
                                         [self = engine::Ref(this)] {
                                             if (self) self->panelGuestNotice->Open();
                                         },
                                     .isShowCancel = true});
}

void LoginPanel::LoginSuccess(const std::string& kovexToken) {
    PostAttributionEvent({.eventName = AttributionCustomEvents::ALL_LOGIN});
    OnLoginSuccess.Post(kovexToken);
}

} // namespace game
