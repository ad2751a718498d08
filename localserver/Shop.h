#pragma once
#include "localserver/Call.h"

#include <string>

namespace localserver {

/// A bundle that the player may buy now; refuses any other.
game::ShopBundleDataModel BundleOnSale(Call& call, const std::string& id);
/// Gives the player a bundle that was paid for elsewhere, and counts it.
void GrantBundle(Call& call, const game::ShopBundleDataModel& bundle, std::string source, std::string transaction);
/// A shared server grants nothing for play money, unless its owner wants it to.
bool TakesPlayMoney(const World& world);
/// Refuses where it doesn't.
void CheckTakesPlayMoney(const World& world);

} // namespace localserver
