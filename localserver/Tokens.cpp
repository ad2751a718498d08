#include "localserver/Tokens.h"

#include "engine/data/Json.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

using namespace engine;

namespace localserver {

std::string SignToken(const Claims& claims, const std::string& key) {
    std::string content = ToBase64Url(R"({"alg":"HS256","typ":"JWT"})") + "." + ToBase64Url(ToJson(claims));
    return content + "." + ToBase64Url(HmacSha256(key, content));
}

std::optional<Claims> ReadToken(std::string_view token, const std::string& key) {
    std::size_t first = token.find('.');
    std::size_t last = token.rfind('.');
    if (first == token.npos || first == last) return std::nullopt;
    std::string_view content = token.substr(0, last);
    if (!SameSecret(token.substr(last + 1), ToBase64Url(HmacSha256(key, content)))) return std::nullopt;
    return FromJson<Claims>(FromBase64(content.substr(first + 1)).value());
}

} // namespace localserver
