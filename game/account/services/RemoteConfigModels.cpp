#include "game/account/services/RemoteConfigModels.h"
#include "game/backend/core/APIManager.h"

#include <algorithm>

namespace game {
namespace {

template <class T>
const T& Choose(VersionEnvironment::Env environment, const T& production, const T& otherwise) {
    return environment == VersionEnvironment::Env::Production ? production : otherwise;
}

} // namespace

const std::optional<RemoteConfigEnvironmentVersionData>&
VersionEnvironment::GetEnvironmentVersion(const RemoteConfigVersionModel& model) {
    switch (APIManager::Config().Environment) {
    case Env::Production: return model.production;
    case Env::AlphaTest: return model.alpha_test;
    default: return model.dev;
    }
}

const std::optional<RemoteConfigFeatureByEnvModel>&
VersionEnvironment::GetEnvFeatureConfig(const RemoteConfigFeatureModel& model) {
    return APIManager::Config().Environment == Env::Dev ? model.dev : model.prod;
}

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
