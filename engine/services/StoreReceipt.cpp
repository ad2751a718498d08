/*
 * Writes a receipt as base64url JSON, a dot and an HMAC of the encoded part, and reads it back
 * only when that HMAC matches.
 */
#include "engine/services/StoreReceipt.h"

#include "engine/data/Json.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

namespace engine {

std::string StoreReceipt::Sign(const std::string& key) const {
    std::string content = ToBase64Url(Json::Object({{"order", order}, {"product", product}}).Dump());
    return content + "." + ToBase64Url(HmacSha256(key, content));
}

std::optional<StoreReceipt> StoreReceipt::Check(const std::string& text, const std::string& key) {
    // Without a dot the signature part is empty and can't match.
    std::size_t dot = std::min(text.find('.'), text.size());
    std::string content = text.substr(0, dot);
    if (key.empty() || !SameSecret(text.substr(dot), "." + ToBase64Url(HmacSha256(key, content)))) return std::nullopt;
    // Decoded only after the signature has matched, so `value` meets text that `Sign` encoded.
    Json receipt = Json::Parse(FromBase64(content).value());
    return StoreReceipt{.order = receipt["order"].Text(), .product = receipt["product"].Text()};
}

} // namespace engine
