#pragma once
#include "engine/screens/BackKey.h"
#include "engine/ui/Button.h"
#include "game/ui/panels/APanel.h"

#include <functional>

namespace game {

/// Offers the way to the shop when the player can't pay for something ("Parts/PanelConfirmGoToShop"). It closes itself
/// before it tells its owner what was chosen.
class PanelConfirmGoToShop final : public APanel, public engine::IBackTaker {
public:
    engine::Ref<engine::Button> btnClose, btnGoToShop;
    REFLECT_DERIVED(PanelConfirmGoToShop, APanel, btnClose, btnGoToShop)

    std::function<void()> OnGoToShopClick, OnClose;

    void OnCreated() override {
        btnGoToShop->onClick.Add(this, [this] { CloseAndRun(OnGoToShopClick); });
        btnClose->onClick.Add(this, [this] { CloseAndRun(OnClose); });
        engine::BackKey::Listen();
    }
    bool TakeBack() override {
        CloseAndRun(OnClose);
        return true;
    }

private:
    void CloseAndRun(std::function<void()> choice) {
        Close();
        if (choice) choice();
    }
};

} // namespace game
