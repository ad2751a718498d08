#include "game/arena/world/map/DeadZoneVfxHandler.h"

#include <algorithm>
#include <cmath>

namespace arena {
namespace {

struct ZoneLook {
    float size = 0; // percent
    float boundary = 0;
    float transition = 0;
};

constexpr ZoneLook zoneLooks[] = {
    {10, 0.44f, 0.099f}, {20, 0.89f, 0.198f}, {30, 1.34f, 0.297f}, {40, 1.78f, 0.394f}, {50, 2.23f, 0.492f},
    {60, 2.68f, 0.591f}, {70, 3.12f, 0.688f}, {80, 3.57f, 0.788f}, {90, 4.02f, 0.888f}, {100, 4.46f, 1},
};

ZoneLook LookAt(float size) {
    const auto* found = std::ranges::find(zoneLooks, size, &ZoneLook::size);
    return found == std::end(zoneLooks) ? ZoneLook{} : *found;
}

} // namespace

float StepProgress(float elapsed, float duration) {
    return duration > 0 ? std::clamp(elapsed / duration, 0.0f, 1.0f) : 1;
}

void DeadZoneVfxHandler::ShowDeadZone(float currentSize, float nextSize, float elapsed, float duration) {
    const ZoneLook from = LookAt(currentSize), to = LookAt(nextSize);
    const float progress = StepProgress(elapsed, duration);
    if (killZoneMaterial)
        killZoneMaterial->material.Set("_Transition", std::lerp(from.transition, to.transition, progress));
    if (boundaryScale)
        boundaryScale->GetTransform().SetLocalScale(glm::vec3(std::lerp(from.boundary, to.boundary, progress)));
}

} // namespace arena
