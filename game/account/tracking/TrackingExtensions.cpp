/*
 * Turns a payload into the event record that is cached and uploaded. `Queue` hands it to
 * `WrapPayload`, which adds the type, sorts the keys and hashes the values, then to
 * `TrackingManager`. The hash depends on the key order, so sorting must come first.
 */
#include "game/account/tracking/TrackingExtensions.h"

#include "engine/core/Log.h"
#include "engine/data/Letters.h"
#include "engine/device/Device.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/account/tracking/TrackingManager.h"
#include "game/account/tracking/TrackingPayloads.h"
#include "game/backend/models/TrackingModels.h"
#include "game/core/extensions/ExtensionGameUtils.h"

#include <algorithm>
#include <fmt/ranges.h>

using namespace engine;

namespace game {
namespace {

const char* NetworkTypeText() {
    switch (Device::Reachability()) {
    case Device::Network::None: return "Not reachable network";
    case Device::Network::Mobile: return "Mobile Data";
    case Device::Network::Local: return "Wifi";
    }
    return "empty";
}

MobileEventDto WrapPayload(std::string_view eventType, Json payload) {
    // Set before sorting, so the type takes its place among the keys and counts in the hash.
    payload.Set("eventType", eventType);
    TrackingExtensions::SortByKeys(payload);
    std::vector<std::string> values;
    // Values only, in key order: b=2, a=1 and type x are hashed as "1|2|x".
    for (const auto& [key, value] : payload.Fields()) values.push_back(value.Text());
    return {.timestamp = TimeUtil::ToTimestampSeconds(ServiceTime::LocalTime()),
            .id = ReplaceAll(std::string(eventType), "_", "."),
            .payload = payload.Dump({.indent = 2}),
            .PayloadObj = std::move(payload),
            .hash = TrackingExtensions::HashMD5(fmt::to_string(fmt::join(values, "|"))),
            .visitor = {.visitorId = ExtensionGameUtils::AnalyticsID()},
            .network = {.networkType = NetworkTypeText()}};
}

} // namespace

std::string Tracking::NewEventId() {
    std::string bytes = RandomBytes(16);
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40); // version 4
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80); // the usual variant
    std::string id = ToHex(bytes);
    // Each place allows for the hyphens already put in, so 32 digits become 36 characters grouped
    // 8-4-4-4-12.
    for (std::size_t place : {8, 13, 18, 23}) id.insert(place, "-");
    return id;
}

void TrackingExtensions::Queue(std::string_view eventType, Json payload) {
    // Covers wrapping as well as writing, so a failure in either doesn't reach the code that
    // reported the event.
    try {
        TrackingManager::CacheEvent(WrapPayload(eventType, std::move(payload)));
    } catch (const std::exception& failure) {
        Log::Error("An analytics event is lost: {}", failure.what());
    }
}

std::string TrackingExtensions::HashMD5(std::string_view text) {
    return ToHex(Md5(text));
}

Json& TrackingExtensions::SortByKeys(Json& object) {
    // A copy, because the object is cleared before its members are set again in order. Nested
    // objects are sorted on the way back in.
    std::vector members(object.Fields().begin(), object.Fields().end());
    std::ranges::sort(members, {}, &Json::Members::value_type::first);
    object.Fields().clear();
    for (auto& [key, value] : members) object.Set(key, std::move(value.IsObject() ? SortByKeys(value) : value));
    return object;
}

} // namespace game
