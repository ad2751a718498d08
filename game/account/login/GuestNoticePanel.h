#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "game/ui/panels/APanel.h"

namespace game {

/// Tells what a guest account is, before the player gets one.
class GuestNoticePanel final : public APanel {
public:
    engine::Ref<engine::Button> btnClose, btnAccept;
    REFLECT_DERIVED(GuestNoticePanel, APanel, btnClose, btnAccept)

    engine::Event<> OnLoginSuccess;
    engine::Event<const std::exception&> OnLoginFailure;

    void OnCreated() override;

private:
    engine::Task<> ProcessLoginAsGuest();
};

} // namespace game
