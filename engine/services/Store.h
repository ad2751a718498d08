#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <string>
#include <vector>

namespace engine {

enum class ProductKind { Consumable = 0, NonConsumable = 1, Subscription = 2 };
REFLECT_NAMED_ENUM(ProductKind, Consumable, NonConsumable, Subscription)

struct StoreProduct {
    std::string id;
    ProductKind kind = ProductKind::Consumable;
    std::string receipt; // proof of the purchase for the game server; empty when not bought
    std::string buyer;   // as `Buy` was told; empty when nobody knows
};

enum class PurchaseFailure {
    StoreUnavailable = 0,
    AlreadyPending = 1,
    ProductUnavailable = 2,
    BadSignature = 3,
    CancelledByPlayer = 4,
    PaymentDeclined = 5,
    Duplicate = 6,
    Unknown = 7
};

/// The phone's app store. A purchase is reported until it is confirmed, also after a restart, so that no paid goods are
/// lost: confirm only once the game server has granted them.
class Store {
public:
    virtual ~Store() = default;

    /// Asks the store for these products; throws when it can't be reached. Unfinished purchases are reported next.
    virtual Task<> Open(std::vector<StoreProduct> wanted) = 0;
    virtual bool IsOpen() const = 0;
    /// None when the store doesn't sell it.
    virtual const StoreProduct* Find(const std::string& id) const = 0;

    /// Ends in one of the two events. The purchase keeps the name of the game's player: several may share the phone.
    virtual void Buy(const std::string& id, const std::string& buyer) = 0;
    /// Whether the player has ordered it but pays later, say at a counter.
    virtual bool IsDeferred(const std::string& id) const = 0;
    virtual void Confirm(const std::string& id) = 0;

    /// Also comes for a deferred purchase, and again when it is paid.
    Event<const StoreProduct&> onPurchased;
    Event<const StoreProduct&, PurchaseFailure, const std::string&> onFailed;
};

} // namespace engine
