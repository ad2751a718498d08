#include "game/account/login/GuestNoticePanel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/DeviceGuest.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/backend/models/AccountModels.h"
#include "game/ui/SpecialExtensionUI.h"

#include <stdexcept>

namespace game {

void GuestNoticePanel::OnCreated() {
    btnClose->onClick.Add(this, &GuestNoticePanel::Close);
    btnAccept->onClick.Add(this, [this] {
        Start(Reported(ProcessLoginAsGuest(), [this](const std::exception& failure) { OnLoginFailure.Post(failure); }));
    });
}

engine::Task<> GuestNoticePanel::ProcessLoginAsGuest() {
    {
        ApiLoading loading;
        auto tokens = co_await API::APIGame->LoginAsGuest(DeviceGuest::Get().Id());
        if (!tokens) throw std::runtime_error("The server sent no tokens");
        Close();
        LoginSavedDataHerlper::Edit([&](LoginSavedData& saved) {
            saved.accessToken = tokens->access_token;
            saved.refreshToken = tokens->refresh_token;
            saved.kovexToken.clear();
        });
    }
    OnLoginSuccess.Post();
}

} // namespace game
