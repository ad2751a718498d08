#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace engine {

/// The mobile backend: push messages, analytics events and crash reports.
class Cloud {
public:
    struct PushMessage {
        std::string from;
        std::string title;
        std::string text;
    };
    struct Parameter {
        std::string name;
        std::variant<std::string, std::int64_t, double> value;
    };

    virtual ~Cloud() = default;

    /// Whether this device has what the backend needs. The push token follows.
    virtual Task<bool> Open() = 0;

    Event<const std::string&> onPushToken;
    Event<const PushMessage&> onPushMessage;

    virtual void SetAnalyticsEnabled(bool enabled) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void LogEvent(const std::string& name, const std::vector<Parameter>& parameters = {}) = 0;

    virtual void SetUncaughtIsFatal(bool fatal) = 0;
    /// A line that goes along with the next crash report.
    virtual void AddBreadcrumb(std::string line) = 0;
    /// Reports something that went wrong without ending the game.
    virtual void Report(const std::exception& error) = 0;
};

} // namespace engine
