#include "game/account/services/RemoteConfigModels.h"

#include <algorithm>

namespace game {
namespace {

template <class T>
const T& Choose(VersionEnvironment::Env environment, const T& production, const T& otherwise) {
    return environment == VersionEnvironment::Env::Production ? production : otherwise;
}

} // namespace

bool RemoteConfigMaintenanceData::IsInWhiteList(std::int32_t userId) const {
    return std::ranges::find(whitelist, userId) != whitelist.end();
}

const RemoteConfigMaintenanceData&
RemoteConfigMaintenanceModel::GetMaintainMode(VersionEnvironment::Env environment) const {
    return Choose(environment, production, dev);
}

const std::optional<RemoteConfigMaintenanceData>&
RemoteConfigGuildMaintainingModel::GetMaintainMode(VersionEnvironment::Env environment) const {
    return Choose(environment, production, dev);
}

const std::string& RemoteConfigKovexShopLinkModel::GetLink(VersionEnvironment::Env environment) const {
    return Choose(environment, prod, dev);
}

bool RemoteConfigKovexShopLinkModel::GetActive(VersionEnvironment::Env environment) const {
    return Choose(environment, activeProd, activeDev);
}

const std::optional<RemoteArenaFeatureConfigData>&
RemoteArenaFeatureConfig::GetConfig(VersionEnvironment::Env environment) const {
    return Choose(environment, production, development);
}

} // namespace game
