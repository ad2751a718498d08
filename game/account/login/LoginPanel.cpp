#include "game/account/login/LoginPanel.h"

#include "engine/core/SceneObject.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/sdk/SdkGuildHelper.h"

namespace game {

void LoginPanel::OnCreated() {
    btnLoginAsGuest->onClick.Add(panelGuestNotice.Get(), &GuestNoticePanel::Open);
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
    panelLoginKovexID->Open();
    panelChooseAge->Close();
    Start(SdkGuildHelper::Logout());
}

void LoginPanel::LoginSuccess(const std::string& kovexToken) {
    PostAttributionEvent({.eventName = AttributionCustomEvents::ALL_LOGIN});
    OnLoginSuccess.Post(kovexToken);
}

} // namespace game
