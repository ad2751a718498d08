#pragma once
#include "engine/data/Json.h"

#include <string>
#include <string_view>

namespace game {

/// The way into the analytics log, open before and after `TrackingManager` exists.
///
///     TrackingExtensions::Queue(Tracking::ScreenViewPayload{{"ChangeScene"}, sceneName});
class TrackingExtensions {
public:
    /// Wraps the payload and caches it for the next upload. An event that can't be written is logged and dropped.
    template <class Payload>
    static void Queue(const Payload& payload) {
        Queue(Payload::eventType, engine::Json::From(payload));
    }

    /// In lower-case hex.
    static std::string HashMD5(std::string_view text);
    /// Also sorts the objects that are its values, but not those in lists.
    static engine::Json& SortByKeys(engine::Json& object);

private:
    static void Queue(std::string_view eventType, engine::Json payload);
};

} // namespace game
