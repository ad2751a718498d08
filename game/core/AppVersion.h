#pragma once
#include "engine/core/App.h"

#include <string>

namespace game {

/// This build, as the store, the servers and the player call it.
struct AppVersion {
    std::string name = "1.0.0";
};

inline const engine::PerApp<AppVersion> appVersion;

} // namespace game
