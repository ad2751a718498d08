#include "game/meta/shop/rewards/SpinOnlineGiftWindow.h"

#include "engine/core/SceneObject.h"
#include "game/backend/core/APIManager.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/APIData.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

void SpinOnlineGiftWindow::AddListeners() {
    buttonBack->onClick.Add(this, &SpinOnlineGiftWindow::OnBackClicked);
    wheel->onSpinningChanged.Add(this, [this](bool isSpinning) { buttonBack->GetObject().SetActive(!isSpinning); });
}

void SpinOnlineGiftWindow::OnBackClicked() {
    if (!wheel->IsBusy()) UI_Close();
}

engine::Task<> OpenLuckySpinsWindow(MenuRequest request) {
    auto properties = std::make_shared<SpinOnlineGiftWindowProperties>();
    {
        ApiLoading loading;
        properties->onlineGiftData = co_await APIManager::Data().OnlineGiftViewModel->GetOnlineGiftData();
    }
    request.Open(properties);
}

} // namespace game
