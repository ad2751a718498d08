#pragma once
#include "game/core/SceneNameType.h"

namespace game {

/// A request for a scene, shared by who asks, the loader and all who hear of the load.
struct SceneLoadParameters {
    SceneNameType SceneType = SceneNameType::BeforeSplash;
    bool ShowLoadingScreen = false;
    bool AutoHideLoadingScreen = false; // otherwise the new scene closes it when it is ready
    bool CanBeInterrupted = false;      // another load may start while this one runs
    float Percent = 0;                  // whole percent loaded so far
};

} // namespace game
