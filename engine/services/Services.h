#pragma once
#include "engine/core/App.h"
#include "engine/services/Ads.h"
#include "engine/services/Attribution.h"
#include "engine/services/Cloud.h"
#include "engine/services/RemoteConfig.h"
#include "engine/services/Reviews.h"
#include "engine/services/Store.h"

namespace engine {

/// The services of others that the game relies on. On this machine all of them are stand-ins (`LocalServices`).
struct Services {
    Services();

    RemoteConfig& remoteConfig;
    Cloud& cloud;
    Store& store;
    Ads& ads;
    Attribution& attribution;
    Reviews& reviews;
};

inline const PerApp<Services> services;

} // namespace engine
