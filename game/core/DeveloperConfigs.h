#pragma once
#include "engine/data/Reflect.h"
#include "game/core/ResetHooks.h"
#include "game/core/SingletonScriptableObject.h"

#include <string>

// Settings of the tools that build the app. The game reads none of them.

namespace game {

class ScriptableAppVersionConfig : public SingletonScriptableObject<ScriptableAppVersionConfig>, public IResetOnBuild {
public:
    REFLECT(ScriptableAppVersionConfig)

    void ResetOnBuild() override {}
};

struct DeveloperModeConfig {
    std::string password;
    REFLECT(DeveloperModeConfig, password)
};

} // namespace game
