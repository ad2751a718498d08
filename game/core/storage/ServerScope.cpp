#include "game/core/storage/ServerScope.h"

#include "engine/device/Device.h"
#include "engine/net/Http.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

namespace game {

void ServerScope::UseForeign(const std::string& url) {
    // The origin evens out the ways to spell one address; two servers may still share a host under two paths.
    std::size_t path = url.find('/', std::min(url.find("://"), url.size()) + 3);
    server = engine::OriginOf(url) + (path == url.npos ? "/" : url.substr(path));
    const std::string& own = engine::device->Id();
    deviceId = engine::ToHex(engine::HmacSha256(own, server)).substr(0, own.size());
}

std::string ServerScope::Key(std::string_view record) const {
    return server.empty() ? std::string(record) : fmt::format("{}@{}", record, server);
}

std::string ServerScope::PlayerKey(std::string_view record) const {
    return player ? fmt::format("{}#{}", Key(record), player) : std::string(record);
}

const std::string& ServerScope::DeviceId() const {
    return server.empty() ? engine::device->Id() : deviceId;
}

} // namespace game
