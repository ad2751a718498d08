#pragma once
#include <optional>
#include <string>

namespace engine {

/// What a store says about a purchase, signed so that the game server can trust it. The server grants each order once.
struct StoreReceipt {
    std::string order;
    std::string product;

    std::string Sign(const std::string& key) const;
    /// None when the text was not signed with this key.
    static std::optional<StoreReceipt> Check(const std::string& text, const std::string& key);
};

} // namespace engine
