#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/Json.h"

#include <string>

namespace engine {

/// Tells marketing which campaign brought a player and what became of them.
class Attribution {
public:
    struct Report {
        std::string category;
        std::string label;
        double value = 0;
        Json attributes = Json::Object();
    };

    virtual ~Attribution() = default;

    /// From now on the two events come, first for the campaign and the link that led to the installation.
    virtual void Open() = 0;
    Event<const std::string&> onResult; // JSON object of texts, such as "attributedChannel"
    Event<const std::string&> onTrackingLink;

    /// The service's own name for this device.
    virtual Task<std::string> DeviceId() = 0;
    virtual void RegisterPushToken(const std::string& token) = 0;
    virtual void Send(const Report& report) = 0;
};

} // namespace engine
