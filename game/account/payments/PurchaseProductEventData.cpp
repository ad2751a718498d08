#include "game/account/payments/PurchaseProductEventData.h"

namespace game {

std::string_view GetPurchaseFailReason(engine::PurchaseFailure reason) {
    using enum engine::PurchaseFailure;
    switch (reason) {
    case StoreUnavailable: return "Purchasing Unavailable";
    case AlreadyPending:
        return "You already have a pending purchase for this item.\nPlease wait until we finish processing it.";
    case ProductUnavailable:
        return "This product is current unavailable to purchase for now.\n Please try again later.";
    case BadSignature: return "Signature Invalid";
    case CancelledByPlayer: return "You cancelled purchase this item";
    case PaymentDeclined: return "Payment Declined";
    case Duplicate: return "Duplicate Transaction";
    case Unknown: break;
    }
    return "Something wrong happened!\nPlease try again later.";
}

} // namespace game
