#include "engine/core/Log.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/storage/Storages.h"

namespace game {

void StorageAttribution::Init() {
    Storage::Init();
    APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::OnDeepLinkCallback, this,
                                                           &StorageAttribution::OnDeepLink);
    DeepLinkInstance::OnAttributionDeepLinkCallback->Add(this, &StorageAttribution::OnDeepLink);
}

void StorageAttribution::OnDeepLink(const DeepLinkParameters& parameters) {
    auto channel = parameters.find("channel");
    if (channel == parameters.end()) return;
    engine::Log::Info("Entrance get channel: {}", channel->second);
    Get().Channel = channel->second;
    Save();
}

} // namespace game
