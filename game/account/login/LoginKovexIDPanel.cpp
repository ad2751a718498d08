#include "game/account/login/LoginKovexIDPanel.h"

#include "engine/data/Letters.h"
#include "engine/ui/Text.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/extensions/ExtensionGameUtils.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <stdexcept>

namespace game {

using engine::CancelSource;
using engine::Task;

namespace {

const std::string& AccessToken(const std::shared_ptr<const TokenData>& token, const char* otherwise) {
    if (!token || token->access_token.empty()) throw std::runtime_error(otherwise);
    return token->access_token;
}

ApiLoadingOptions CancelledBy(const CancelSource& cancel) {
    return {.showWithButtonCancel = true, .cts = cancel};
}

} // namespace

void LoginKovexIDPanel::OnCreated() {
    btnTogglePassword->onClick.Add(togglePassword.Get(), &TogglePassword::Toggle);
    btnLogin->onClick.Add(this, &LoginKovexIDPanel::LoginClick);
    btnRegister->onClick.Add(this, &LoginKovexIDPanel::ProcessRegister);
    btnForgetPw->onClick.Add(this, [this] { Start(Shown(ProcessForgot())); });
    ipfPassword->onSubmit.Add(this, &LoginKovexIDPanel::LoginClick);
    ipfLogin->onValueChanged.Add(this, &LoginKovexIDPanel::ResetLoginError);
    ipfPassword->onValueChanged.Add(this, &LoginKovexIDPanel::ResetLoginError);
    for (const SocialButton& social : socialButtons) {
        social.button->onClick.Add(this, [this, type = social.type] { Start(ProcessLoginSocial(type)); });
    }
    buttonLoginWithApple->GetObject().SetActive(false);
}

void LoginKovexIDPanel::Open() {
    APanel::Open();
    ipfPassword->SetText(""); // it may be somebody else's who has logged out
    togglePassword->Init();
    ResetLoginError();
}

void LoginKovexIDPanel::ShowMistake(const std::string& text) {
    loginInfoGO->GetInChildren<engine::Text>(true)->text = text;
    loginInfoGO->SetActive(!text.empty());
    for (const auto& border : borderError) border->SetActive(!text.empty());
}

void LoginKovexIDPanel::ShowFailure(const std::exception& e) {
    if (!IsDestroyed()) ExtensionException::ShowExceptionLogin(e);
}

void LoginKovexIDPanel::LoginFailure() {
    OnLoginFailure.Post();
    ShowMistake("Please enter valid Email/Password.");
}

std::string LoginKovexIDPanel::Email() const {
    std::string email = ipfLogin->GetText();
    std::erase_if(email, [](char letter) { return letter == ' ' || letter == '\t' || letter == '\n'; });
    return email;
}

void LoginKovexIDPanel::LoginClick() {
    std::string email = Email();
    if (email.empty() || ipfPassword->GetText().empty()) return LoginFailure();
    if (!ExtensionGameUtils::IsValidEmail(email)) {
        ToastNew::Show("Email Invalid");
        return LoginFailure();
    }
    Start(ProcessLoginEmailPassword());
}

Task<> LoginKovexIDPanel::ProcessLoginEmailPassword() {
    SpecialExtensionUI::ShowApiLoadingScreen(); // stays for what follows a success
    try {
        auto token = co_await SdkGuildHelper::LoginWithEmailPassword(engine::ToLower(Email()), ipfPassword->GetText());
        OnLoginSuccess.Post(
            AccessToken(token, "Sign in failed!\nPlease recheck the username and password and try again"));
    } catch (const std::exception& e) {
        SpecialExtensionUI::HideApiLoadingScreen();
        ShowFailure(e);
    }
}

Task<> LoginKovexIDPanel::ProcessLoginSocial(std::string type) {
    try {
        std::shared_ptr<const TokenData> token;
        {
            CancelSource cancel;
            ApiLoading loading(CancelledBy(cancel));
            AttributionInstance::TrackingAllRegister(type);
            token = co_await SdkGuildHelper::LoginSocial(type, cancel.Token());
        }
        const std::string& accessToken = AccessToken(token, "Sign in social failed!\nPlease try another way again");
        LoginSavedDataHerlper::Edit([](LoginSavedData& saved) { saved.isLoginSocial = true; });
        OnLoginSuccess.Post(accessToken);
    } catch (const std::exception& e) {
        ShowFailure(e);
    }
}

Task<> LoginKovexIDPanel::ProcessRegister() {
    try {
        CancelSource cancel;
        ApiLoading loading(CancelledBy(cancel));
        AttributionInstance::TrackingAllRegister("username_password");
        co_await SdkGuildHelper::RegisterAccount(cancel.Token());
    } catch (const std::exception& e) {
        ShowFailure(e);
    }
}

Task<> LoginKovexIDPanel::ProcessForgot() {
    CancelSource cancel;
    ApiLoading loading(CancelledBy(cancel));
    co_await SdkGuildHelper::ForgotAccount(cancel.Token());
}

} // namespace game
