/*
 * Holds the settings of one light as plain values: its place, kind, cone, color and shadows,
 * together with the enums that they choose from. It has no checks or logic of its own; reflection
 * gives access to the fields by name.
 */
#pragma once
#include "engine/data/Reflect.h"

namespace game {

enum class LightType { Spot, Directional, Point, Area, Disc };
REFLECT_ENUM(LightType, Spot, Directional, Point, Area, Disc)

enum class LightRenderMode { Auto, ForcePixel, ForceVertex };
REFLECT_ENUM(LightRenderMode, Auto, ForcePixel, ForceVertex)

enum class LightShadowType { None, Hard, Soft };
REFLECT_ENUM(LightShadowType, None, Hard, Soft)

enum class LightShadowResolution { FromQualitySettings = -1, Low, Medium, High, VeryHigh };
// Counting starts at -1, so Low is 0 and VeryHigh is 3. A row that leaves the field out therefore
// gets Low, not FromQualitySettings.
REFLECT_ENUM(LightShadowResolution, FromQualitySettings, Low, Medium, High, VeryHigh)

/// One light of a battle scene.
struct LightConfig {
    float PositionX = 0;
    float PositionY = 0;
    float PositionZ = 0;
    float RotationX = 0; // degrees
    float RotationY = 0;
    float RotationZ = 0;
    // The type needs its namespace here because the field has the same name.
    game::LightType LightType{};
    float InnerSpotAngle = 0; // degrees
    float OuterSpotAngle = 0;
    float Range = 0;
    float EmissionColorR = 0;
    float EmissionColorG = 0;
    float EmissionColorB = 0;
    float EmissionColorA = 0;
    float EmissionIntensity = 0;
    float EmissionIndirectMultiplier = 0;
    LightRenderMode RenderMode{};
    LightShadowType ShadowType{};
    LightShadowResolution RealtimeShadowResolution{};
    float RealtimeShadowStrength = 0;
    float RealTimeShadowNearPlane = 0;
    // For example, 5 is 1 + 4 and lights layers 0 and 2; 0 lights none.
    int CullingMask = 0; // bit i: lights layer i

    REFLECT(LightConfig, PositionX, PositionY, PositionZ, RotationX, RotationY, RotationZ, LightType, InnerSpotAngle,
            OuterSpotAngle, Range, EmissionColorR, EmissionColorG, EmissionColorB, EmissionColorA, EmissionIntensity,
            EmissionIndirectMultiplier, RenderMode, ShadowType, RealtimeShadowResolution, RealtimeShadowStrength,
            RealTimeShadowNearPlane, CullingMask)
};

} // namespace game
