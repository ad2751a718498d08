#pragma once
#include "engine/core/Watched.h"
#include "engine/services/Attribution.h"

#include <vector>

namespace engine {

/// Says what `attribution.json` holds and writes down what it is told. Further tracking links come from whoever posts
/// `onTrackingLink`.
class LocalAttribution final : public Attribution, public Watched {
public:
    struct Settings {
        Json result; // the campaign that led to the installation
        std::string trackingLink;
        REFLECT(Settings, result, trackingLink)
    };

    LocalAttribution();

    void Open() override;
    Task<std::string> DeviceId() override;
    void RegisterPushToken(const std::string& token) override { pushToken = token; }
    void Send(const Report& report) override { sent.push_back(report); }

    Settings settings;
    std::string pushToken;
    std::vector<Report> sent;

private:
    Task<> TellOrigin();
};

} // namespace engine
