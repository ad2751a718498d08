#include "game/account/payments/RazerService.h"

#include "engine/device/Device.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/ShopModels.h"

namespace game {

engine::Task<> RazerService::Buy(std::string bundleId, Callback onResult) {
    const auto order = co_await Logged(api.Buy(bundleId));
    callback = onResult;
    if (order) {
        transactionId = order->transaction_id;
        engine::device->OpenUrl(order->extra_data.razer_payment_url);
    } else if (onResult) {
        onResult("");
    }
}

engine::Task<> RazerService::Verify() {
    if (transactionId.empty() || isVerifying) co_return;
    // Copies, since another order may begin meanwhile.
    const std::string order = transactionId;
    const Callback onResult = callback;
    bool wasAnswered = true;
    std::string paidBundleId;
    isVerifying = true;
    try {
        paidBundleId = (co_await api.Verify(order)).bundle_id;
    } catch (const std::exception& failure) {
        isVerifying = false;
        if (engine::WasCancelled(failure)) throw;
        Logger::LogException(failure);
        const auto* request = dynamic_cast<const BackendRequestException*>(&failure);
        wasAnswered = !request || request->statusCode != 0;
    }
    isVerifying = false;
    if (wasAnswered && transactionId == order) transactionId.clear();
    if (onResult) onResult(paidBundleId);
}

void RazerService::OnAppFocused(bool hasFocus) {
    if (hasFocus) Start(Verify());
}

} // namespace game
