#include "game/meta/shop/offers/TriggerPackPopups.h"

#include "engine/screens/Popup.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/Logger.h"
#include "game/meta/shop/offers/OfferPrice.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/ShopViewModel.h"
#include "game/session/SpecialExtensionGame.h"

#include <algorithm>

using namespace engine;

namespace game {

void BaseTriggerPackPopup::OnCreated() {
    btnBuy->onClick.Add(this, &BaseTriggerPackPopup::OnClickBuy);
    btnClose->onClick.Add(this, &BaseTriggerPackPopup::Hide);
}

void BaseTriggerPackPopup::LoadData() {
    const auto bundle = APIManager::Data().ShopViewModel->GetItemPackage(typePackage);
    if (!bundle) return Logger::LogError(fmt::format("Null this package: {}", EnumName(typePackage)));
    ShowOfferPrice(*bundle, *txtPrice, *imgPrice);
    ShowContents(*bundle);
}

void BaseTriggerPackPopup::OnClickBuy() {
    const auto shop = APIManager::Data().ShopViewModel;
    const auto buy = [shop, type = typePackage, popup = Ref(this)] {
        Start(shop->PostBuyTriggerPackage(type, [popup] {
            if (popup) popup->Hide();
        }));
    };
    const auto bundle = shop->GetItemPackage(typePackage);
    bundle ? static_cast<void>(AskToBuy(*bundle, buy)) : buy();
}

void BaseTriggerPackPopup::Hide() {
    GetComponent<Popup>()->Hide();
}

void TriggerPackAmountPopup::ShowContents(const ShopBundleDataModel& bundle) {
    if (!bundle.ItemAmount.empty()) txtReward->text = fmt::format("+{}", bundle.ItemAmount.front());
}

void TriggerPackRewardsPopup::ShowContents(const ShopBundleDataModel& bundle) {
    using Rewards = SpecialExtensionGame;
    auto rewards = Rewards::GetListItemReward(bundle.ItemIds, bundle.ItemAmount);
    std::ranges::move(
        Rewards::GetListEquipmentReward(bundle.EquipmentIds, bundle.EquipmentRarity, bundle.EquipmentsAmount),
        std::back_inserter(rewards));
    Rewards::LoadRewardForContainer(*posContainReward, rewards);
}

} // namespace game
