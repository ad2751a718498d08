#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

class RowReport;

/// A map that floors can be built from. Its layout is the template "Levels/" with its id.
struct LevelMapConfig {
    int MapID = 0;
    int CameraID = 0;
    int SpawningGroupID = 0;
    int LightConfigID = 0;
    int BackgroundMusicConfigID = 0;
    bool CanFlipX = false; // it is built the other way round
    bool CanFlipZ = false;
    bool DontBuildBarriers = false;
    bool OverrideSkyBoxPath = false; // else the theme has a sky and a ground
    std::string SkyBoxPath;
    bool OverrideBackgroundPath = false;
    std::string BackgroundPath;

    REFLECT(LevelMapConfig, MapID, CameraID, SpawningGroupID, LightConfigID, BackgroundMusicConfigID, CanFlipX,
            CanFlipZ, DontBuildBarriers, OverrideSkyBoxPath, SkyBoxPath, OverrideBackgroundPath, BackgroundPath)
    static constexpr FieldCheck checks[]{
        {.fields = "CameraID", .linksTo = "CameraSettings", .min = 0},
        {.fields = "SpawningGroupID", .linksTo = "SpawningAreaConfigs", .min = 0},
        {.fields = "LightConfigID", .linksTo = "EnvironmentLightConfig"},
        {.fields = "BackgroundMusicConfigID", .linksTo = "GameplayMusicThemes"},
        {.fields = "SkyBoxPath", .needed = true, .when = "OverrideSkyBoxPath"},
        {.fields = "BackgroundPath", .needed = true, .when = "OverrideBackgroundPath"},
        {.fields = "SkyBoxPath BackgroundPath", .assetIn = ""},
    };
    void Check(RowReport& report) const;

    /// The template of its layout, a `LevelSceneData`.
    std::string GetScenePrefabName() const { return "Levels/" + std::to_string(MapID); }
};

} // namespace game
