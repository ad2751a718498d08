#include "game/account/services/CloudService.h"

#include "engine/core/Log.h"
#include "engine/services/Services.h"
#include "game/core/extensions/ExtensionGameUtils.h"

using namespace engine;

namespace game {

Task<> CloudService::Init() {
    Cloud& cloud = services->cloud;
    if (isInited || !co_await cloud.Open()) co_return;
    cloud.SetAnalyticsEnabled(true);
    cloud.onPushToken.Add(this, &CloudService::OnTokenReceived);
    cloud.onPushMessage.Add(this, &CloudService::OnMessageReceived);
    cloud.SetUncaughtIsFatal(true);
    isInited = true;
}

void CloudService::OnTokenReceived(const std::string& token) {
    // Whoever has the token can send messages to the player.
    Log::Info("Received Registration Token: ***");
    services->attribution.RegisterPushToken(token);
}

void CloudService::OnMessageReceived(const Cloud::PushMessage& message) {
    Log::Info("Received a new message from: {}", message.from);
}

void CloudService::SetUserProperties() {
    services->cloud.SetUserProperty("device_id", ExtensionGameUtils::AnalyticsID());
}

void CloudService::LogEvent(const std::string& eventName, const std::vector<Cloud::Parameter>& parameters) {
    if (!isInited) return;
    SetUserProperties();
    services->cloud.LogEvent(eventName, parameters);
}

} // namespace game
