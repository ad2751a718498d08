/*
 * Shows energy and tokens inside a window and keeps them up to date while it is enabled.
 * `OnEnabled` and `OnDisabled` form a pair that adds and removes the listener on the same view
 * model.
 */
#include "game/widgets/header/WindowHeaderBar.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

void WindowHeaderBar::OnCreated() {
    buttonEnergy->onAddClicked().Add(this, &WindowHeaderBar::BuyEnergy);
}

void WindowHeaderBar::OnEnabled() {
    // Kept as a member so that `OnDisabled` unsubscribes from this very view model, even if the
    // session has since put another in its place.
    shownInfo = APIManager::Data().VmMyInfo;
    shownInfo->PropertyChanged.Add(this, &WindowHeaderBar::Reload);
    // The event reports only later changes, so the present values are fetched at once.
    Reload();
}

void WindowHeaderBar::OnDisabled() {
    shownInfo->PropertyChanged.Remove(this, &WindowHeaderBar::Reload);
}

void WindowHeaderBar::Reload() {
    auto info = shownInfo->MyInfo();
    if (!info) return;
    buttonEnergy->SetAmount(info->energy, {.maxValue = DataMyInfo::fullEnergy, .silent = true});
    buttonZizeveva->SetAmount(info->zizeveva);
}

void WindowHeaderBar::BuyEnergy() {
    SpecialExtensionUI::ShowPopup(UIId::UIPopupName::PurchaseEnergyPopup);
}

} // namespace game
