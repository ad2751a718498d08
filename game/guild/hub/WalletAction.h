#pragma once
#include "engine/core/Task.h"

#include <functional>

namespace game {

/// Carries out what the player's wallet has to sign. It waits without a limit, behind a loading screen with a cancel
/// button. True once it is done; a refusal is shown. A cancelled one ends the caller quietly.
///
///     Task<> BuySeat(std::string address, std::string seller, double price) {
///         const bool isBought = co_await SignedByWallet(
///             [=](CancelToken cancel) { return SdkGuildHelper::BuySlot(address, seller, price, cancel); });
///         if (isBought) PostGuildUpdate(UpdateGuildEventData::BUY_SLOT);
///     }
engine::Task<bool> SignedByWallet(std::function<engine::Task<>(engine::CancelToken)> action);

/// Tells everybody that the player's guild has changed; `action` is one of `UpdateGuildEventData`.
void PostGuildUpdate(const char* action);

} // namespace game
