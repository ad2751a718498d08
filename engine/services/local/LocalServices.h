#pragma once
#include "engine/core/App.h"
#include "engine/services/local/LocalAds.h"
#include "engine/services/local/LocalAttribution.h"
#include "engine/services/local/LocalCloud.h"
#include "engine/services/local/LocalRemoteConfig.h"
#include "engine/services/local/LocalReviews.h"
#include "engine/services/local/LocalStore.h"

namespace engine {

/// Stand-ins for the services of others, so that the game runs whole on one machine. Each reads its file of settings
/// (`ReadServiceFile`) and keeps what it was asked, so that tests can look and make it fail.
struct LocalServices {
    LocalRemoteConfig remoteConfig;
    LocalCloud cloud;
    LocalStore store;
    LocalAds ads;
    LocalAttribution attribution;
    LocalReviews reviews;
};

inline const PerApp<LocalServices> localServices;

} // namespace engine
