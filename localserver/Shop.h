#pragma once
#include "localserver/Call.h"

#include <string>

namespace localserver {

/// A bundle that the player may buy now; refuses any other.
game::ShopBundleDataModel BundleOnSale(Call& call, const std::string& id);
/// Gives the player a bundle that was paid for elsewhere, and counts it.
void GrantBundle(Call& call, const game::ShopBundleDataModel& bundle, std::string source, std::string transaction);
/// Refuses where the server is shared and its owner has not allowed play money.
void CheckTakesPlayMoney(const World& world);

} // namespace localserver
