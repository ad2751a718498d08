#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Button.h"

#include <string>

namespace game {

/// Marks an object that developers keep in a layout, but that no running game has.
class DevObject final : public engine::Component {
public:
    REFLECT(DevObject)

    void OnCreated() override;
};

/// Marks an object that exists only in the alpha test.
class EnvDetector final : public engine::Component {
public:
    REFLECT(EnvDetector)

    void OnCreated() override;
};

/// Logs whether a sound can be loaded.
class LoadScriptTestController final : public engine::Component {
public:
    std::string scriptName; // not read
    REFLECT(LoadScriptTestController, scriptName)

    void OnStarted() override;
};

/// A hidden button that starts a guild boss's battle without a guild.
class GuildBossTest final : public engine::Component {
public:
    engine::Ref<engine::Button> btn;
    REFLECT(GuildBossTest, btn)

    void OnCreated() override;
    void OnStarted() override;
};

} // namespace game
