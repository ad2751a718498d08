/*
 * Forwards opened links to the callback event as parsed query parameters.
 */
#include "game/core/DeepLinkInstance.h"

#include "engine/core/Log.h"
#include "engine/device/DeepLinks.h"
#include "game/core/extensions/ExtensionString.h"

namespace game {

void DeepLinkInstance::OnCreated() {
    SingleInstance::OnCreated();
    // A second instance stops here, so that each link is told once.
    if (&Instance() != this) return;
    engine::deepLinks->onActivated.Add(this, &DeepLinkInstance::OnDeepLinkActivated);
    const std::string& launchLink = engine::deepLinks->LaunchLink();
    if (!launchLink.empty()) OnDeepLinkActivated(launchLink);
}

void DeepLinkInstance::OnDeepLinkActivated(const std::string& link) {
    // The query may hold a login code.
    engine::Log::Info("DEEP LINK ACTIVATED: {}", std::string_view(link).substr(0, link.find_first_of("?#")));
    // A link without readable parameters is still posted, with an empty map.
    OnAttributionDeepLinkCallback->Post(ExtensionString::ToParams(link).value_or(DeepLinkParameters()));
}

} // namespace game
