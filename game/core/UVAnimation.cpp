/*
 * Picks a texture offset by the frame number that an animator property holds, and writes it to the
 * material only when the frame changes.
 */
#include "game/core/UVAnimation.h"

#include "engine/animation/Animator.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Numbers.h"

#include <cmath>

namespace game {

void UVAnimation::OnFrame() {
    constexpr float tolerance = 0.001f; // between two frames the old one stays
    auto* animator = GetComponent<engine::Animator>();
    if (!animator || customProperties.empty() || !skinnedMeshRenderer || materialSlot != 0) return;

    float value = animator->Number(customProperties.front());
    int frame = engine::RoundToInt(value);
    // The value must be almost whole: 2.0004 selects frame 2, while 2.4 keeps the current one. The
    // range check guards the listOffset lookups below.
    bool isFrame = frame >= 0 && frame < static_cast<int>(listOffset.size()) && std::abs(value - frame) < tolerance;
    if (!isFrame || frame == current) return;
    current = frame;
    engine::Material& material = skinnedMeshRenderer->OwnMaterial();
    material.Set("_BaseMap_X", listOffset[frame].x);
    material.Set("_BaseMap_Y", listOffset[frame].y);
}

} // namespace game
