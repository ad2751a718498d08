#include "engine/core/Log.h"
#include "engine/device/DeepLinks.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/storage/Storages.h"

namespace game {

void StorageAttribution::Init() {
    Storage::Init();
    APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::OnDeepLinkCallback, this,
                                                           &StorageAttribution::OnDeepLink);
    engine::deepLinks->onActivated.Add(this, &StorageAttribution::OnLinkActivated);
    const std::string& launchLink = engine::deepLinks->LaunchLink();
    if (!launchLink.empty()) OnLinkActivated(launchLink);
}

void StorageAttribution::OnLinkActivated(const std::string& link) {
    // The query may hold a login code.
    engine::Log::Info("DEEP LINK ACTIVATED: {}", std::string_view(link).substr(0, link.find_first_of("?#")));
    OnDeepLink(ExtensionString::ToParams(link).value_or(DeepLinkParameters()));
}

void StorageAttribution::OnDeepLink(const DeepLinkParameters& parameters) {
    auto channel = parameters.find("channel");
    if (channel == parameters.end()) return;
    engine::Log::Info("Entrance get channel: {}", channel->second);
    Get().Channel = channel->second;
    Save();
}

} // namespace game
