#pragma once
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/account/login/TogglePassword.h"
#include "game/ui/panels/APanel.h"

#include <string>
#include <vector>

namespace game {

/// Signs the player in with an account of the maker.
class LoginKovexIDPanel final : public APanel {
public:
    struct SocialButton {
        engine::Ref<engine::Button> button;
        std::string type; // a name of `LoginSocialType`
        REFLECT(SocialButton, button, type)
    };
    engine::Ref<engine::Button> btnTogglePassword;
    engine::Ref<TogglePassword> togglePassword;
    engine::Ref<engine::Button> btnLogin, btnRegister, btnForgetPw;
    engine::Ref<engine::SceneObject> loginInfoGO;              // shown with a text about a mistake
    std::vector<engine::Ref<engine::SceneObject>> borderError; // around fields with a mistake
    engine::Ref<engine::InputField> ipfLogin, ipfPassword;
    engine::Ref<engine::Button> buttonLoginWithApple; // in the layout, but not offered
    std::vector<SocialButton> socialButtons;
    REFLECT_DERIVED(LoginKovexIDPanel, APanel, btnTogglePassword, togglePassword, btnLogin, btnRegister, btnForgetPw,
                    loginInfoGO, borderError, ipfLogin, ipfPassword, buttonLoginWithApple, socialButtons)

    engine::Event<> OnLoginFailure;                   // the fields were filled in wrong
    engine::Event<const std::string&> OnLoginSuccess; // with the account's access token; the loading screen may be up

    void OnCreated() override;
    void Open() override;

private:
    void LoginClick();
    void LoginFailure();
    void ResetLoginError() { ShowMistake(""); }
    void ShowMistake(const std::string& text);
    void ShowFailure(const std::exception& e);
    std::string Email() const; // without the blanks that slip in when it is pasted

    engine::Task<> ProcessLoginEmailPassword();
    engine::Task<> ProcessLoginSocial(std::string type);
    engine::Task<> ProcessRegister();
    engine::Task<> ProcessForgot();
};

} // namespace game
