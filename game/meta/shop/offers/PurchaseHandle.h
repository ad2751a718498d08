#pragma once
#include "game/session/StorePurchase.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

/// Buys bundles for money on screens other than the shop window.
class PurchaseHandle {
public:
    /// Failures are shown to the player and not told to the caller. What follows a success is up to `onSuccess`.
    static void PurchaseIap(const ShopBundleDataModel& bundle, std::function<void()> onSuccess = {}) {
        BuyInStore(bundle, [onSuccess] {
            SpecialExtensionUI::HideApiLoadingScreen();
            if (onSuccess) onSuccess();
        });
    }
};

} // namespace game
