#include "game/account/login/LogoutPanel.h"

#include "game/sdk/SdkGuildHelper.h"

namespace game {

void LogoutPanel::OnCreated() {
    btnConfirm->onClick.Add(this, &LogoutPanel::ConfirmClick);
    btnCancle->onClick.Add(this, &LogoutPanel::Close);
    btnClose->onClick.Add(this, &LogoutPanel::Close);
}

void LogoutPanel::ConfirmClick() {
    Close();
    Start(SdkGuildHelper::Logout());
    OnLogout.Post();
}

} // namespace game
