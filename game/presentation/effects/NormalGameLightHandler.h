#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Task.h"
#include "game/presentation/effects/EnvironmentLightsManager.h"

namespace game {

/// Lights each floor of a battle as its map row says.
class NormalGameLightHandler final : public engine::Component {
public:
    engine::Ref<EnvironmentLightsManager> lightsManager;
    REFLECT(NormalGameLightHandler, lightsManager)

    const EnvironmentLightConfig* CurrentLightConfig() const { return currentLightConfig; }
    /// Applies the setup at once and finishes at the end of the frame. An id without a row shows no lights.
    engine::Task<> InitializeLightAsync(int lightConfigID);

private:
    const EnvironmentLightConfig* currentLightConfig = nullptr;
};

} // namespace game
