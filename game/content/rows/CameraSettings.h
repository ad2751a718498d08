#pragma once
#include "engine/core/Rotation.h"
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// How the camera shows a level. It follows its target with a rig, holds itself at an offset from that, and keeps the
/// rig within a zone.
struct CameraSettings {
    static constexpr float noBound = -1; // as a size or place of the zone

    int CameraID = 0;
    float FieldOfView = 0; // degrees
    float SmoothSpeed = 0; // share of the way to its target that the rig covers in a second
    float ActiveZoneWidth = 0;
    float ActiveZoneHeight = 0; // along z
    float CameraOffsetX = 0;
    float CameraOffsetY = 0;
    float CameraOffsetZ = 0;
    float ActiveZonePositionX = 0; // its middle
    float ActiveZonePositionY = 0;
    float ActiveZonePositionZ = 0;
    float CameraRotationX = 0; // degrees
    float CameraRotationY = 0;
    float CameraRotationZ = 0;
    bool FixedVertical = false;   // the rig stays at the zone's z
    bool FixedHorizontal = false; // and at its x
    std::string Note;

    REFLECT(CameraSettings, CameraID, FieldOfView, SmoothSpeed, ActiveZoneWidth, ActiveZoneHeight, CameraOffsetX,
            CameraOffsetY, CameraOffsetZ, ActiveZonePositionX, ActiveZonePositionY, ActiveZonePositionZ,
            CameraRotationX, CameraRotationY, CameraRotationZ, FixedVertical, FixedHorizontal, Note)
    static constexpr FieldCheck checks[]{
        {.fields = "FieldOfView SmoothSpeed ActiveZoneWidth ActiveZoneHeight", .needed = true},
        {.fields = "FieldOfView", .min = 1, .max = 179},
    };

    glm::vec3 GetCameraOffset() const { return {CameraOffsetX, CameraOffsetY, CameraOffsetZ}; }
    glm::vec3 GetActiveZonePosition() const { return {ActiveZonePositionX, ActiveZonePositionY, ActiveZonePositionZ}; }
    glm::quat GetCameraRotation() const {
        return engine::Rotation::FromEuler({CameraRotationX, CameraRotationY, CameraRotationZ});
    }
};

} // namespace game
