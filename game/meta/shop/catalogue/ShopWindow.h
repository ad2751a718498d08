#pragma once
#include "engine/ui/Button.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/shop/catalogue/ShopSectionController.h"
#include "game/meta/shop/catalogue/ShopTabSelection.h"
#include "game/meta/shop/catalogue/ShopWindowProperties.h"
#include "game/ui/windows/BaseMainMenuWindow.h"

namespace game {

struct MenuRequest;

/// Which shop a window is. A section's `Category` names one.
enum class ShopType : std::int32_t { Normal, Razer };
REFLECT_ENUM(ShopType, Normal, Razer)

/// Sells the catalogue: a strip of sections under their tabs. The purchases themselves are in `ShopPurchases.h`.
class ShopWindow final : public BaseMainMenuWindow<ShopWindowProperties>, public IShopWindow {
public:
    ShopType shopType = ShopType::Normal;
    engine::Ref<ShopSectionController> shopSectionController;
    engine::Ref<ShopTabSelection> tabSelection;
    engine::Ref<engine::Button> buttonKovexBonus;
    REFLECT_DERIVED(ShopWindow, WindowScreen, shopType, shopSectionController, tabSelection, buttonKovexBonus)

    /// Takes over the catalogue as it was last fetched.
    void TakeCatalogue();
    /// Builds it anew from its record, at the same place in the strip. A closed shop stays as it is, and a covered one
    /// waits until it is in sight again.
    void Reload();

    void OnItemSelect(AShopItem& cell, const ShopBundle& bundle);
    void OnGemClicked() override { GoTo(ShopTabIndex::Gem); }
    void OnCoinClicked() override { GoTo(ShopTabIndex::Gold); }
    void OnGoToKovexBonus();

    void AddListeners() override;
    void OnSetProperties(ShopWindowProperties& props) override;

private:
    void Build(ShopWindowProperties& props);
    void OnCameIn();
    void OnWentOut();
    void OnTabChanged(int index);
    void OnScrollingIndexChanged(int index) { tabSelection->SetSelect(index, true); }
    void GoTo(ShopTabIndex tab);
    int IndexOf(ShopTabIndex tab) const;
    engine::Task<> FetchAnew();

    std::vector<ShopSectionDataModel> sectionData; // those with a tab, in order
    std::vector<ShopBundle> shopItems;             // those on sale
    bool isBuying = false;                         // for a moment after a tap, however that purchase ends
    bool isStale = false;                          // something was bought while it was out of sight
    Refresher refresher{*this, [this] { return FetchAnew(); }, Refresher::OnFailure::Log};
};

engine::Task<> OpenShopWindow(MenuRequest request);
engine::Task<> OpenShopRazorWindow(MenuRequest request);

} // namespace game
