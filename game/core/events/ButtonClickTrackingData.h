#pragma once
#include <cstdint>
#include <string>

namespace game {

/// Base of what is posted for analytics.
struct BaseTrackingData {
    std::string eventId, eventType, eventName;
    std::int64_t createdAt = 0; // Unix milliseconds
    std::string extraJson;
};

struct ButtonClickTrackingData : BaseTrackingData {
    std::string targetScreen; // the name of the `UINameType` that the button leads to
};

} // namespace game
