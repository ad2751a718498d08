/*
 * Announces a click first and then opens the named panel, in the sheet container if one is set and
 * otherwise in the scene's default container; without a name it may show a toast instead.
 */
#include "game/ui/panels/OpenPanelButton.h"

#include "engine/ui/Button.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

void OpenPanelButton::OnStarted() {
    if (auto* button = GetComponent<engine::Button>()) button->onClick.Add(this, &OpenPanelButton::Click);
}

void OpenPanelButton::Click() {
    OnBtnClick.Post();
    if (!panelKeyName.empty()) {
        sheets ? sheets->OpenClick(panelKeyName) : (void)PanelM::Open(panelKeyName);
    } else if (isShowToast) {
        ToastNew::ShowToastComingSoon();
    }
}

} // namespace game
