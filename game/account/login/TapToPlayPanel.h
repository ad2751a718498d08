#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/account/login/LogoutPanel.h"
#include "game/ui/panels/APanel.h"

namespace game {

/// Greets the player who is logged in, and leads into the main menu or back into a running arena match.
class TapToPlayPanel final : public APanel {
public:
    engine::Ref<engine::Text> txtAccountId;
    engine::Ref<engine::Button> btnTapToPlay, btnLogout;
    engine::Ref<LogoutPanel> logoutPanel;
    REFLECT_DERIVED(TapToPlayPanel, APanel, txtAccountId, btnTapToPlay, btnLogout, logoutPanel)

    void OnCreated() override;
    void Open() override;

private:
    engine::Task<> TapToPlayClick();
    void OfferTutorial();
    void SkipTutorials();

    engine::Task<> CheckAndReconnectPvp();
    engine::Task<> DoWaitForConnectRoom();
    engine::Task<> ConnectToRoom();
    void GoToMainMenu();
};

} // namespace game
