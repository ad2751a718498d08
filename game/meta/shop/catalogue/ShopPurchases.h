#pragma once
#include "engine/core/Task.h"
#include "game/meta/shop/catalogue/AShopItem.h"

// The shop's four ways to pay. The server grants; these only ask, fetch anew and show. They belong to no object, so
// what was paid for is shown whatever is closed or rebuilt meanwhile, and whichever refresh fails afterwards.

namespace game {

class ShopWindow;
struct RewardCollectedPopupProperties;

/// One tap on a bundle.
struct ShopOrder {
    engine::Ref<ShopWindow> shop;
    ShopBundle bundle;             // as it was before the purchase
    AShopItem::Present buySuccess; // the cell's own way to show the goods, if it has one
};

void BuyWithAd(const ShopOrder& order);
/// Also collects what an ad has paid for.
engine::Task<> BuyWithGameCurrency(ShopOrder order);
void BuyWithRazer(const ShopOrder& order);
void BuyWithStore(const ShopOrder& order);

/// Behind the loading screen, for an opener.
engine::Task<> FetchCatalogue();
/// Fetches the catalogue into the shop's record, without rebuilding it. A failure is only logged.
engine::Task<> RefreshWindowData(engine::Ref<ShopWindow> shop);
/// Fetches the player's balances. A failure is only logged.
engine::Task<> RefreshBalances();

/// What a bundle gives. The bonus of a first purchase comes in cells of its own.
RewardCollectedPopupProperties RewardsOfPurchase(const ShopBundleDataModel& bundle);

} // namespace game
