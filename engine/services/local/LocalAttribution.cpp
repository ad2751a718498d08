/*
 * Plays back the campaign and link from the settings a frame after `Open`, and derives a steady
 * device name from the device's own id.
 */
#include "engine/services/local/LocalAttribution.h"

#include "engine/core/Loop.h"
#include "engine/device/Device.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "engine/services/local/LocalSettings.h"

namespace engine {

LocalAttribution::LocalAttribution() : settings(ReadServiceSettings<Settings>("attribution.json")) {}

void LocalAttribution::Open() {
    Start(TellOrigin());
}

Task<> LocalAttribution::TellOrigin() {
    co_await NextFrame();
    // A result that isn't an object, or an empty link, causes no event.
    if (settings.result.IsObject()) onResult.Post(settings.result.Dump());
    if (!settings.trackingLink.empty()) onTrackingLink.Post(settings.trackingLink);
}

Task<std::string> LocalAttribution::DeviceId() {
    co_await NextFrame();
    // The word in front makes this name differ from the push token that `LocalCloud` hashes from
    // the same id.
    co_return ToHex(Sha256("attribution " + device->Id())).substr(0, 32);
}

} // namespace engine
