#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "game/ui/panels/APanel.h"

namespace game {

/// Asks whether the player really wants to log out.
class LogoutPanel final : public APanel {
public:
    engine::Ref<engine::Button> btnConfirm, btnCancle, btnClose;
    REFLECT_DERIVED(LogoutPanel, APanel, btnConfirm, btnCancle, btnClose)

    engine::Event<> OnLogout;

    void OnCreated() override;

private:
    void ConfirmClick();
};

} // namespace game
