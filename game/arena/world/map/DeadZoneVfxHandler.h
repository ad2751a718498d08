#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/view/Material.h"

namespace arena {

/// How far a step of the zone has come, from 0 to 1. One that takes no time is over at once.
float StepProgress(float elapsed, float duration);

/// Shows the safe zone's size, which is in percent. Only multiples of 10 have a look; all others show as 0.
class DeadZoneVfxHandler : public engine::Component {
public:
    engine::Ref<engine::SceneObject> boundaryScale;      // scaled alike on all axes; may be none
    engine::Ref<engine::MaterialAsset> killZoneMaterial; // gets "_Transition"
    REFLECT(DeadZoneVfxHandler, boundaryScale, killZoneMaterial)

    void SetDeadZone(float size) { ShowDeadZone(size, size, 0, 0); }
    void ShowDeadZone(float currentSize, float nextSize, float elapsed, float duration);
};

} // namespace arena
