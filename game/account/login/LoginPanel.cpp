#include "game/account/login/LoginPanel.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Text.h"
#include "game/backend/core/DeviceGuest.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/sdk/SdkGuildHelper.h"

namespace game {

void LoginPanel::OnCreated() {
    btnLoginAsGuest->onClick.Add(this, &LoginPanel::PlayAsGuest);
    btnIgnoreLogin->onClick.Add(this, [this] { OnIngoreLogin.Post(); });
    btnIgnoreLogin->GetObject().SetActive(false);
    panelLoginKovexID->OnLoginSuccess.Add(this, &LoginPanel::LoginSuccess);
}

void LoginPanel::Open() {
    APanel::Open();
    if (LoginSavedDataHerlper::GetSavedData().isShowPolicy) {
        panelTermPolicy->Open();
    } else {
        panelTermPolicy->Close();
    }
    const std::string guest = DeviceGuest::Get().name;
    btnLoginAsGuest->GetInChildren<engine::Text>(true)->text =
        guest.empty() ? "PLAY AS GUEST" : "Play on as " + engine::EscapeMarkup(guest);
    panelLoginKovexID->Open();
    panelChooseAge->Close();
    Start(SdkGuildHelper::Logout());
}

void LoginPanel::PlayAsGuest() {
    DeviceGuest::Get().name.empty() ? panelGuestNotice->Open() : OnPlayOnAsGuest.Post();
}

void LoginPanel::LoginSuccess(const std::string& kovexToken) {
    PostAttributionEvent({.eventName = AttributionCustomEvents::ALL_LOGIN});
    OnLoginSuccess.Post(kovexToken);
}

} // namespace game
