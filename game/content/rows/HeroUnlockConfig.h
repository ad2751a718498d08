#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

/// Where players get a hero. The numbers are fixed.
enum class HeroUnlockType : std::int32_t { Default, Campaign, ShopIAPPack, Shop, Login7Day };
REFLECT_ENUM(HeroUnlockType, Default, Campaign, ShopIAPPack, Shop, Login7Day)

/// How players get a hero that they don't have. Several heroes may share one.
class HeroUnlockConfig : public engine::DataAsset {
public:
    int ID = 0;
    game::HeroUnlockType HeroUnlockType{};
    std::string Description; // the condition, in words

    REFLECT(HeroUnlockConfig, ID, HeroUnlockType, Description)
};

/// A hero for sale.
class HeroShopUnlockConfig : public HeroUnlockConfig {
public:
    HeroShopUnlockConfig() { HeroUnlockType = game::HeroUnlockType::Shop; }

    std::vector<int> CostItemIds; // each is one way to pay
    std::vector<int> CostValue;   // its price
    float SaleOffs = 0;
    std::string bundleId; // in the shop

    REFLECT_DERIVED(HeroShopUnlockConfig, HeroUnlockConfig, CostItemIds, CostValue, SaleOffs, bundleId)
};

} // namespace game
