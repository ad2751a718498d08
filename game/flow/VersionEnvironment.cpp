/*
 * Picks the part of a remote config model that fits the API's environment, returning a reference
 * into the model, which must therefore outlive it.
 */
#include "game/account/services/RemoteConfigModels.h"
#include "game/backend/core/APIManager.h"

namespace game {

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
    // Here `AlphaTest` reads `prod`; it has no entry of its own.
    return APIManager::Config().Environment == Env::Dev ? model.dev : model.prod;
}

} // namespace game
