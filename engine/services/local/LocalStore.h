#pragma once
#include "engine/core/Watched.h"
#include "engine/data/Reflect.h"
#include "engine/services/Store.h"

#include <filesystem>
#include <map>
#include <optional>

namespace engine {

REFLECT_NAMED_ENUM(PurchaseFailure, StoreUnavailable, AlreadyPending, ProductUnavailable, BadSignature,
                   CancelledByPlayer, PaymentDeclined, Duplicate, Unknown)

/// A store in which everything is free and bought after a moment, unless `store.json` says otherwise.
/// Purchases are kept in the profile folder; a deferred one is paid at the next start.
class LocalStore final : public Store, public Watched {
public:
    struct Settings {
        std::string receiptKey; // the game server checks receipts with the same key
        double seconds = 1;     // until a purchase is through
        std::map<std::string, PurchaseFailure> failures;
        std::vector<std::string> deferred;
        std::vector<std::string> notSold;
        REFLECT(Settings, receiptKey, seconds, failures, deferred, notSold)
    };

    LocalStore();

    Task<> Open(std::vector<StoreProduct> wanted) override;
    bool IsOpen() const override { return isOpen; }
    const StoreProduct* Find(const std::string& id) const override;
    void Buy(const std::string& id, const std::string& buyer) override;
    bool IsDeferred(const std::string& id) const override;
    void Confirm(const std::string& id) override;

    /// The player has paid at the counter.
    void PayDeferred(const std::string& id);

    Settings settings;
    std::vector<std::string> asked; // "buy pack_1", "confirm pack_1"

private:
    struct Purchase {
        std::string order;
        std::string product;
        std::string buyer;
        bool isDeferred = false;
        bool isConfirmed = false;
        REFLECT(Purchase, order, product, buyer, isDeferred, isConfirmed)
    };

    Task<> Finish(std::string id, std::string buyer);
    Task<> ReportUnfinished();
    std::optional<PurchaseFailure> Refusal(const std::string& id) const;
    const Purchase* FindPurchase(const std::string& id) const;
    Purchase* FindPurchase(const std::string& id);
    void Report(const std::string& id);
    void Save();

    bool isOpen = false;
    std::vector<StoreProduct> products;
    std::vector<Purchase> purchases; // one for each product at most
    std::filesystem::path file;
};

} // namespace engine
