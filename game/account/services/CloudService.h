#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"
#include "engine/services/Cloud.h"

#include <string>
#include <vector>

namespace game {

/// Push messages, analytics events and crash reports.
class CloudService : public engine::Watched {
public:
    /// Does nothing on a device that lacks what the services need. Early in the game's start.
    engine::Task<> Init();
    bool IsInited() const { return isInited; }

    /// Tells analytics which device this is.
    void SetUserProperties();
    /// Dropped while the services are not there.
    void LogEvent(const std::string& eventName, const std::vector<engine::Cloud::Parameter>& parameters = {});

private:
    void OnTokenReceived(const std::string& token);
    void OnMessageReceived(const engine::Cloud::PushMessage& message);

    bool isInited = false;
};

inline const engine::PerApp<CloudService> cloudService;

} // namespace game
