#include "game/session/CanAfford.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/ShopModels.h"
#include "game/content/ContentManager.h"
#include "game/content/ResourceType.h"
#include "game/content/rows/GameItem.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/SessionServices.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ControllerPopup.h"

#include <cmath>

namespace game {

static void OfferMore(int item, const std::string& message) {
    SpecialExtensionUI::ShowConfirm({.message = message,
                                     .title = "Notice",
                                     .onConfirm = [item] { sessionServices->sellMore(item); },
                                     .isShowCancel = true});
}

bool CanAfford(int item, std::int64_t amount) {
    const UserInventoryManager* manager = UserInventoryManager::TryInstance();
    const bool isKnown = manager && !APIManager::Data().VmMyInfo->IsMissed();
    if (!isKnown || amount <= 0) return true; // what the game doesn't know, the server does
    const SavedInventoryItem* owned = manager->UserInventory.TryGetItem(item);
    if (owned && owned->count >= amount) return true;
    switch (static_cast<ResourceType>(item)) {
    case ResourceType::Energy:
        OfferMore(item, "You don't have enough energy to play!\nDo you want to buy some energy?");
        break;
    case ResourceType::Gold: OfferMore(item, "You don't have enough gold!\nDo you want to buy some?"); break;
    case ResourceType::Diamond: OfferMore(item, "You don't have enough gems!\nDo you want to buy some?"); break;
    default: {
        const GameItem* row = ContentManager::Instance()->GetGameItem(item);
        ToastNew::Show(row ? "You don't have enough: " + row->Name : "You can't afford this");
    }
    }
    return false;
}

bool AskToBuy(const std::string& name, int priceItem, std::int64_t price, std::function<void()> buy) {
    if (!CanAfford(priceItem, price)) return false;
    ControllerPopup::ShowIAPConfirm("Are you sure you want to purchase " + name, "Notice", static_cast<float>(price),
                                    priceItem, std::move(buy));
    return true;
}

bool AskToBuy(const ShopBundleDataModel& bundle, std::function<void()> buy) {
    if (!bundle.UseAd && bundle.UseGameItem) {
        return AskToBuy(bundle.Name, bundle.ItemTypePrice, std::llround(std::ceil(bundle.Price)), std::move(buy));
    }
    buy();
    return true;
}

} // namespace game
