#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <vector>

namespace engine {
class SceneLight;
}

namespace game {

struct EnvironmentLightConfig;

/// Shows the lights of one setup row at a time. Their objects lie below its own and are reused for the next setup.
class EnvironmentLightsManager final : public engine::Component {
public:
    REFLECT(EnvironmentLightsManager)

    const EnvironmentLightConfig* CurrentConfig() const { return currentConfig; }
    /// Shows exactly the setup's lights; none without a setup.
    void ApplyConfig(const EnvironmentLightConfig* setup);
    /// Hides all lights, or with `hardClear` destroys them.
    void Clear(bool hardClear);

private:
    const EnvironmentLightConfig* currentConfig = nullptr;
    std::vector<engine::Ref<engine::SceneLight>> lights; // in the order in which they were made
};

} // namespace game
