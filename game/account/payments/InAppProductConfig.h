#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"
#include "engine/services/Store.h"

#include <string>
#include <vector>

namespace game {

/// What the store sells of one kind.
struct IapProductInfo {
    engine::ProductKind productType{};
    std::vector<std::string> storeProductIds;
    REFLECT(IapProductInfo, productType, storeProductIds)
};

/// Products that come with a version of the app. The game sells those of the operators' settings instead.
struct InAppProductConfig : engine::DataAsset {
    std::vector<IapProductInfo> registeredProducts;
    REFLECT(InAppProductConfig, registeredProducts)
};

} // namespace game
