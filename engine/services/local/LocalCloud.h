/*
 * An in-memory backend with its state in public members. Two of them also steer it: `isAvailable`
 * decides what `Open` answers and whether a push token follows, and `isAnalyticsEnabled` whether
 * events are kept.
 */
#pragma once
#include "engine/core/Watched.h"
#include "engine/services/Cloud.h"

#include <deque>
#include <map>

namespace engine {

/// Writes down what it is told. Push messages come from whoever posts `onPushMessage`.
class LocalCloud final : public Cloud, public Watched {
public:
    struct LoggedEvent {
        std::string name;
        std::vector<Parameter> parameters;
    };
    struct CrashReport {
        std::string message;
        std::vector<std::string> breadcrumbs;
    };

    Task<bool> Open() override;
    void SetAnalyticsEnabled(bool enabled) override { isAnalyticsEnabled = enabled; }
    void SetUserProperty(const std::string& name, const std::string& value) override { userProperties[name] = value; }
    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override;
    void SetUncaughtIsFatal(bool fatal) override { isUncaughtFatal = fatal; }
    void AddBreadcrumb(std::string line) override;
    void Report(const std::exception& error) override;

    bool isAvailable = true;
    // Off at first, so `LogEvent` keeps nothing until `SetAnalyticsEnabled` turns it on.
    bool isAnalyticsEnabled = false;
    // Only noted; nothing in this class acts on it.
    bool isUncaughtFatal = false;
    // A later value replaces the earlier one of the same name. Unlike the lists below, this has no
    // upper limit.
    std::map<std::string, std::string> userProperties;
    std::deque<LoggedEvent> events;
    std::deque<std::string> breadcrumbs;
    std::deque<CrashReport> reports;

private:
    Task<> SendPushToken();
};

} // namespace engine
