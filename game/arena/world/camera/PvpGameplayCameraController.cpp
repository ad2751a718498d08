/*
 * Steers what the player sees and hears in a match. `FocusTarget` chooses whom the view follows
 * and sets its size, at once or by a zoom; each late frame then refits the cameras and glides on
 * towards the target. The listener keeps a target of its own and jumps to it without easing.
 */
#include "game/arena/world/camera/PvpGameplayCameraController.h"

#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaHero.h"

#include <algorithm>

using namespace engine;

namespace arena {
namespace {

constexpr float focusZoomTime = 0.35f;     // seconds
constexpr float flattest = 1080.0f / 1920; // height by width; flatter windows see more to the sides, not less in height

} // namespace

void PvpGameplayCameraController::FocusTarget(SceneObject* newTarget, bool animateChangeFocusSize) {
    target = newTarget;
    if (!animateChangeFocusSize) return SetSize(focusSize);
    TweenValue(*this, unfocusSize, focusSize, focusZoomTime, [this](float size) { SetSize(size); });
}

void PvpGameplayCameraController::OnLateFrame() {
    if (size > 0) FitCameras(); // the window may have been turned or resized
    if (!target) return;
    // At 60 frames a second, a speed of 10 covers a sixth of the remaining way per frame. A frame
    // of 0.2 s would give 2 and overshoot; the clamp lands it on the target.
    const float share = std::clamp(speed * Time::Delta(), 0.0f, 1.0f);
    GetTransform().SetPosition(glm::mix(GetTransform().Position(), target->GetTransform().Position(), share));
}

void PvpGameplayCameraController::SetSize(float newSize) {
    size = newSize;
    FitCameras();
}

void PvpGameplayCameraController::FitCameras() {
    for (const Ref<Camera>& camera : controllingCameras) {
        if (!camera) continue;
        const Rect window = camera->Area();
        // At size 6, a 1920 by 1080 window gets 6 * 0.5625 = 3.375 and an upright one 6, so both
        // see 6 to either side along their longer edge.
        const float shape = std::clamp(window.height / window.width, flattest, 1.0f);
        camera->orthographicSize = size * shape;
    }
}

void PvpGameplayAudioListenerController::OnCreated() {
    Listen(CoreGameplayEventID::OnSetLocalHero, this, &PvpGameplayAudioListenerController::OnSetLocalHero);
}

void PvpGameplayAudioListenerController::OnLateFrame() {
    if (target) GetTransform().SetPosition(target->GetTransform().Position());
}

void PvpGameplayAudioListenerController::OnSetLocalHero(ArenaHero* hero) {
    // Without a hero the former target stays.
    if (hero) target = &hero->GetObject();
}

} // namespace arena
