#pragma once
#include "engine/data/Json.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct MobileVisitorDto {
    std::string visitorId;
    std::string address;
    std::string kovexId;
    std::string guestId;
    REFLECT(MobileVisitorDto, visitorId, (address, NullWhenEmpty), (kovexId, NullWhenEmpty), (guestId, NullWhenEmpty))
};

struct MobileNetworkDto {
    std::string networkType;
    REFLECT(MobileNetworkDto, networkType)
};

/// One analytics event.
struct MobileEventDto {
    std::int64_t timestamp = 0; // Unix seconds
    std::string id;
    std::string payload;     // as JSON text
    engine::Json PayloadObj; // the same, only in memory
    std::string hash;
    MobileVisitorDto visitor;
    MobileNetworkDto network;
    REFLECT(MobileEventDto, timestamp, id, payload, hash, visitor, network)
};

/// The device and system that events come from.
struct MobileSessionDto {
    std::string branchName;
    std::string manufacturerName;
    std::string modelName;
    std::string offset;
    std::string osVer;
    std::string platform;
    std::string res;
    std::string tz;
    REFLECT(MobileSessionDto, branchName, manufacturerName, modelName, offset, osVer, platform, res, tz)
};

/// One upload of analytics events.
struct TrackingMobileDto {
    std::int32_t appId = 0;
    std::string clientVersion;
    std::vector<MobileEventDto> events;
    std::string checksum;
    MobileSessionDto client;
    REFLECT(TrackingMobileDto, appId, clientVersion, events, checksum, client)
};

} // namespace game
