#pragma once
#include "engine/core/Task.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/presentation/effects/EnvironmentLightsManager.h"

// The components of a scene in which effects are previewed on a level of choice, under the lights of choice.

namespace game {

class VfxSceneEnvironmentLoader final : public engine::Component {
public:
    engine::Ref<LevelSceneData> mapTemplate;
    REFLECT(VfxSceneEnvironmentLoader, mapTemplate)

    bool isBuildingMap = false;
    engine::Ref<LevelSceneData> buildedMap;

    /// Builds `mapTemplate` into `buildedMap`.
    engine::Task<> BuildMap(int themeId, bool buildWalls);
    /// Reloads all content first. None when the scene has no map controller.
    engine::Task<engine::Ref<LevelSceneData>> BuildMap(engine::Ref<LevelSceneData> sceneData, bool buildWalls,
                                                       int themeID);
    void ClearBuildedMap();

    /// Removes the levels that were saved with the scene.
    void OnStarted() override;
};

class VfxSceneLightLoader final : public engine::Component {
public:
    engine::Ref<EnvironmentLightsManager> lightManagers;
    REFLECT(VfxSceneLightLoader, lightManagers)

    const EnvironmentLightConfig* currentConfig = nullptr;

    void LoadLightConfig(const EnvironmentLightConfig& setup);
    void UnloadCurrentLightConfig();

    /// Removes the lights that were saved with the scene.
    void OnStarted() override;
};

} // namespace game
