#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace game {

struct ShopBundleDataModel;

/// Whether the player has so much of an item. Who lacks it is told so before anything is asked of the server, with the
/// way to get more.
///
///     if (CanAfford(event.PlayCostItem, event.PlayCostItemAmount)) Start(EnterEvent(event));
bool CanAfford(int item, std::int64_t amount);

/// Names the price before something is bought with an item of the game, and buys it once the player agrees. False when
/// the player lacks it.
///
///     AskToBuy(*pack, [pack] { Start(Shown(APIManager::Data().ShopViewModel->PostBuyNonIAP(pack))); });
bool AskToBuy(const std::string& name, int priceItem, std::int64_t price, std::function<void()> buy);
/// Asks nothing for an ad or for money: the ad's end and the store are questions enough.
bool AskToBuy(const ShopBundleDataModel& bundle, std::function<void()> buy);

} // namespace game
