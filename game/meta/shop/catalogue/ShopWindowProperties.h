#pragma once
#include "game/backend/models/ShopModels.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/header/HeaderBarServices.h"

namespace game {

/// What the shop shows and where it begins. Its opener fills in the catalogue.
struct ShopWindowProperties : BaseMenuWindowProperties {
    explicit ShopWindowProperties(ShopTabIndex tab = ShopTabIndex::None)
        : BaseMenuWindowProperties("Shop"), highlightTabIndex(tab), isChange(tab != ShopTabIndex::None) {}

    std::vector<ShopSectionDataModel> sectionData;
    ShopListDataModel::Bundles shopItems;
    ShopTabIndex highlightTabIndex;
    bool isChange; // the jump to that tab is still to be done
    bool openFromHeaderBar = false;
};

} // namespace game
