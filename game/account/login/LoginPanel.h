#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "game/account/login/ChooseAgePanel.h"
#include "game/account/login/GuestNoticePanel.h"
#include "game/account/login/LoginKovexIDPanel.h"
#include "game/account/login/TermPolicyPanel.h"
#include "game/ui/panels/APanel.h"

#include <string>

namespace game {

/// Asks the player for an account, or to play as a guest.
class LoginPanel final : public APanel {
public:
    engine::Ref<engine::Button> btnLoginAsGuest;
    engine::Ref<engine::Button> btnIgnoreLogin; // for developers
    engine::Ref<GuestNoticePanel> panelGuestNotice;
    engine::Ref<TermPolicyPanel> panelTermPolicy;
    engine::Ref<ChooseAgePanel> panelChooseAge;
    engine::Ref<LoginKovexIDPanel> panelLoginKovexID;
    REFLECT_DERIVED(LoginPanel, APanel, btnLoginAsGuest, btnIgnoreLogin, panelGuestNotice, panelTermPolicy,
                    panelChooseAge, panelLoginKovexID)

    engine::Event<const std::string&> OnLoginSuccess; // with the access token of the maker's account
    engine::Event<> OnPlayOnAsGuest;                  // who has played on this device before
    engine::Event<> OnIngoreLogin;

    void OnCreated() override;
    /// Whoever is still signed in with the maker is signed out.
    void Open() override;

private:
    void PlayAsGuest();
    void LoginSuccess(const std::string& kovexToken);
};

} // namespace game
