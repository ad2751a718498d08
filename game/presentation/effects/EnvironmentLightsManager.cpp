#include "game/presentation/effects/EnvironmentLightsManager.h"

#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/view/SceneLight.h"
#include "game/content/rows/EnvironmentLightConfig.h"

using namespace engine;

namespace game {

static void ApplyLightData(SceneLight& light, const LightConfig& row) {
    light.GetTransform().SetPose({row.PositionX, row.PositionY, row.PositionZ},
                                 Rotation::FromEuler({row.RotationX, row.RotationY, row.RotationZ}));
    light.kind = static_cast<SceneLight::Kind>(row.LightType);
    light.layers = static_cast<std::uint32_t>(row.CullingMask);
    light.spotAngle = row.OuterSpotAngle;
    light.innerSpotAngle = row.InnerSpotAngle;
    light.range = row.Range;
    light.color = {row.EmissionColorR, row.EmissionColorG, row.EmissionColorB, row.EmissionColorA};
    light.intensity = row.EmissionIntensity;
    light.quality = {.renderMode = static_cast<int>(row.RenderMode),
                     .indirectMultiplier = row.EmissionIndirectMultiplier,
                     .shadowType = static_cast<int>(row.ShadowType),
                     .shadowResolution = static_cast<int>(row.RealtimeShadowResolution),
                     .shadowStrength = row.RealtimeShadowStrength,
                     .shadowNearPlane = row.RealTimeShadowNearPlane};
}

void EnvironmentLightsManager::ApplyConfig(const EnvironmentLightConfig* setup) {
    currentConfig = setup;
    Clear(false);
    if (!setup) return;
    for (std::size_t i = 0; i < setup->LightConfig.size(); ++i) {
        if (i == lights.size()) {
            lights.emplace_back(&SceneObject::Create("Light", {.parent = &GetObject()}).AddComponent<SceneLight>());
        }
        ApplyLightData(*lights[i], setup->LightConfig[i]);
        lights[i]->GetObject().SetActive(true);
    }
}

void EnvironmentLightsManager::Clear(bool hardClear) {
    std::erase_if(lights, [](const Ref<SceneLight>& light) { return !light || light->IsGoing(); });
    for (const Ref<SceneLight>& light : lights) {
        light->GetObject().SetActive(false);
        if (hardClear) Destroy(&light->GetObject());
    }
    if (hardClear) lights.clear();
}

} // namespace game
