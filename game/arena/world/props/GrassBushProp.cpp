/*
 * Tells a visitor's vision handler when it enters or leaves the grass, and fades or restores the
 * grass on request.
 */
#include "game/arena/world/props/GrassBushProp.h"

#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/entities/components/BushVisionHandler.h"

#include <utility>

namespace arena {

void GrassBushProp::OnTriggerEnter(engine::Collider& other) {
    if (auto* vision = ColliderDetector::EntityOf<BushVisionHandler>(other)) vision->EnterBush();
}

void GrassBushProp::OnTriggerExit(engine::Collider& other) {
    if (auto* vision = ColliderDetector::EntityOf<BushVisionHandler>(other)) vision->ExitBush();
}

void GrassBushProp::TriggerWave() {
    if (bushAnimator) bushAnimator->SetTrigger("wave");
}

void GrassBushProp::ReduceVisible() {
    // The flag is tested and set in one step, so a repeated call doesn't start the fade again.
    if (!std::exchange(isReduceVisible, true)) SetAlpha(REDUCED_ALPHA);
}

void GrassBushProp::RestoreVisible() {
    if (std::exchange(isReduceVisible, false)) SetAlpha(FULL_ALPHA);
}

// Each tween starts from full alpha. Reducing therefore runs from 1 to 0.5 in 0.3 seconds, while
// restoring runs from 1 to 1 and shows no fade.
void GrassBushProp::SetAlpha(float target) {
    constexpr float fadeTime = 0.3f; // seconds
    // An older fade would go on writing the same material value.
    tween.Kill();
    tween = engine::TweenValue(*this, FULL_ALPHA, target, fadeTime, [this](float alpha) {
        if (grassRender) grassRender->OwnMaterial().Set("_Alpha", alpha);
    });
}

} // namespace arena
