#pragma once
#include "engine/core/Task.h"
#include "game/backend/clients/RazerServiceApi.h"
#include "game/core/Singleton.h"

#include <functional>
#include <string>

namespace game {

/// Sells bundles on a payment page: opens it in the browser, and asks the game server for the outcome when the player
/// comes back. The server grants when the page is paid, whether or not it is asked. Lives with its scene.
class RazerService final : public helper::Singleton<RazerService> {
public:
    /// Gets the id of the bundle that was paid, or an empty text.
    using Callback = std::function<void(const std::string& bundleId)>;

    /// A new order replaces the one that waits.
    engine::Task<> Buy(std::string bundleId, Callback onResult);
    /// The server's answer is final. Without one, the order waits for the next check.
    engine::Task<> Verify();

    void OnAppFocused(bool hasFocus) override;

private:
    RazerServiceApi api;
    std::string transactionId; // of the order that waits
    Callback callback;
    bool isVerifying = false;
};

} // namespace game
