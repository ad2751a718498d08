#include "game/account/login/TermPolicyPanel.h"

#include "game/backend/core/LoginSavedData.h"

namespace game {

void TermPolicyPanel::OnCreated() {
    btnAccept->onClick.Add(this, &TermPolicyPanel::Accept);
}

void TermPolicyPanel::Accept() {
    LoginSavedDataHerlper::Edit([](LoginSavedData& saved) { saved.isShowPolicy = false; });
    Close();
}

} // namespace game
