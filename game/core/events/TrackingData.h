#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>

namespace game {

namespace Tracking {
enum class Status : std::int32_t { failed, success };
REFLECT_NAMED_ENUM(Status, failed, success)
} // namespace Tracking

/// Base of what is posted for analytics; `TrackingEventID` says under which id. Of these fields only `eventName` is
/// uploaded: a payload has an id, a type and a time of its own.
struct BaseTrackingData {
    std::string eventId, eventType, eventName;
    std::int64_t createdAt = 0; // Unix milliseconds
    std::string extraJson;
};

struct ButtonClickTrackingData : BaseTrackingData {
    std::string targetScreen; // the name of the `UINameType` that the button leads to
};

struct ScreenViewTrackingData : BaseTrackingData {
    std::string screenName;
    std::int64_t loadStart = 0, loadEnd = 0; // Unix milliseconds
    bool onlyAttribution = false;            // analytics takes the view all the same
};

struct CustomTrackingData : BaseTrackingData {
    std::string attr1, attr2, attr3, attr4, attr5;
};

struct ErrorTrackingData : BaseTrackingData {
    std::string apiCall, apiPayload, errorCode, errorMessage, responseJson;
};

struct NotificationTrackingData : BaseTrackingData {
    std::string alertMessage, alertType;
};

struct FindMatchTrackingData : BaseTrackingData {
    std::int32_t heroId = 0;
    std::int64_t processTimeStart = 0, processTimeEnd = 0;
    std::int32_t matchId = 0;
    Tracking::Status status = Tracking::Status::failed;
};

struct StartMatchTrackingData : BaseTrackingData {
    std::int32_t heroId = 0, matchId = 0;
    std::int64_t processTimeMatchStart = 0, processTimeInMatch = 0;
    Tracking::Status status = Tracking::Status::failed;
};

} // namespace game
