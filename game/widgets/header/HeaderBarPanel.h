#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "game/ui/windows/BaseUIManager.h"
#include "game/widgets/header/HeaderBarComponent.h"
#include "game/widgets/header/HeaderBarServices.h"

#include <functional>
#include <memory>

namespace game {

class MyInfoViewModel;

struct HeaderBarPanelProperties : engine::PanelProperties {
    engine::Ref<BaseUIManager> uiManager; // the main menu's
    std::shared_ptr<MyInfoViewModel> myInfoData;
};

/// The strip at the top of the main menu: what the player has, the window's title and the way back. It shows what the
/// open window asks for on the event bus. Belongs to the layer "TopPanels" of the main menu's frame.
class HeaderBarPanel final : public engine::PanelController<HeaderBarPanelProperties> {
public:
    engine::Ref<HeaderBarComponent> headerBarComponent;
    REFLECT_DERIVED(HeaderBarPanel, PanelScreen, headerBarComponent)

    /// Empty outside the main menu.
    static engine::Ref<HeaderBarPanel>& Instance();

    HeaderBarComponent& HeaderBar() { return *headerBarComponent; }
    /// Asks the server whether there are new mails.
    engine::Task<> RefreshUnreadMails();
    void OnEnergyClicked();

    void OnCreated() override;
    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override;

private:
    void RefreshData();
    void OnChangeAppearance(const IHeaderBarAppearanceConfig& wish);
    void OnBackClick();
    void OnGemClicked();
    void OnCoinClicked();
    /// Within the shop if it is open, else opens it there.
    void GoToShop(ShopTabIndex tab, void (IShopWindow::*select)());

    std::function<void()> overrideBackClicked;
};

} // namespace game
