/*
 * Defines the bodies of the analytics events, one struct for each kind, on a common base with
 * name, time and id. `TrackingExtensions::Queue` reads the static `eventType` of a struct and
 * turns its reflected fields into JSON. Renaming a field therefore changes what is sent, and a
 * field left out of the reflection list isn't sent.
 */
#pragma once
#include "game/core/events/TrackingData.h"
#include "game/core/time/ExtensionTime.h"

#include <cstdint>
#include <string>
#include <string_view>

/// What the analytics service is told. The names of the fields are its keys.
namespace game::Tracking {

enum class Action : std::int32_t { openApp, resumeApp, quitApp, runInBackground };
// Repeats the enumerators by hand, so a new action has to be entered in both lists.
REFLECT_NAMED_ENUM(Action, openApp, resumeApp, quitApp, runInBackground)

/// A random GUID in lower case, with hyphens.
std::string NewEventId();

// The defaults are evaluated for each object, so two events with the same name still differ in
// their id and, through it, in the hash that names their file. The name stays first so that
// `{{name}, ...}` can build a derived payload.
struct Payload {
    std::string eventName;
    std::int64_t createdAt = ExtensionTime::GetUtcNowTimestamp();
    std::string eventId = NewEventId();
    std::string extraJson = {}; // never set
    REFLECT(Payload, eventName, createdAt, eventId, (extraJson, NullWhenEmpty))
};

struct ButtonClickPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_buttonClickEvent";
    std::string targetScreen;
    REFLECT_DERIVED(ButtonClickPayload, Payload, targetScreen)
};

struct CustomPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_customEvent";
    std::string attr1, attr2, attr3, attr4, attr5;
    // Attributes that aren't used go out as null instead of empty text.
    REFLECT_DERIVED(CustomPayload, Payload, (attr1, NullWhenEmpty), (attr2, NullWhenEmpty), (attr3, NullWhenEmpty),
                    (attr4, NullWhenEmpty), (attr5, NullWhenEmpty))
};

struct ErrorPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_errorEvent";
    std::string apiCall, apiPayload, errorCode, errorMessage, responseJson;
    REFLECT_DERIVED(ErrorPayload, Payload, apiCall, apiPayload, errorCode, errorMessage, responseJson)
};

struct FindMatchPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_findMatchEvent";
    // The name is the key that is sent, so it stays although the handlers fill it from `heroId`.
    std::int32_t dromId = 0; // the hero
    std::int64_t processTimeStart = 0, processTimeEnd = 0;
    std::int32_t raceId = 0; // the match
    Status status{};
    REFLECT_DERIVED(FindMatchPayload, Payload, dromId, processTimeStart, processTimeEnd, raceId, status)
};

struct StartMatchPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_startMatchEvent";
    // Here the match directly follows the hero, unlike in `FindMatchPayload`; positional
    // initializers depend on it.
    std::int32_t dromId = 0, raceId = 0; // the hero and the match
    std::int64_t processTimeMatchStart = 0, processTimeInMatch = 0;
    Status status{};
    REFLECT_DERIVED(StartMatchPayload, Payload, dromId, raceId, processTimeMatchStart, processTimeInMatch, status)
};

struct NotificationPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_notificationEvent";
    std::string alertMessage, alertType;
    REFLECT_DERIVED(NotificationPayload, Payload, alertMessage, alertType)
};

struct OpenAppPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_openAppEvent";
    // Tells a start from a return to the game, which share this event type.
    Action action{};
    std::string nextScreenName;
    REFLECT_DERIVED(OpenAppPayload, Payload, action, nextScreenName)
};

struct QuitAppPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_quitAppEvent";
    // Set to `quitApp` at the end and to `runInBackground` when the focus is lost.
    Action action{};
    std::string currentScreenName;
    REFLECT_DERIVED(QuitAppPayload, Payload, action, currentScreenName)
};

// Used for screens posted on the bus and for those reported by `ScreenViews` alike.
struct ScreenViewPayload : Payload {
    static constexpr std::string_view eventType = "v2mobile_screenViewEvent";
    std::string screenName;
    REFLECT_DERIVED(ScreenViewPayload, Payload, screenName)
};

} // namespace game::Tracking
