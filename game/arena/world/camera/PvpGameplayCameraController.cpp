#include "game/arena/world/camera/PvpGameplayCameraController.h"

#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaHero.h"

#include <algorithm>

using namespace engine;

namespace arena {
namespace {

constexpr float focusZoomTime = 0.35f; // seconds

} // namespace

void PvpGameplayCameraController::FocusTarget(SceneObject* newTarget, bool animateChangeFocusSize) {
    target = newTarget;
    if (!animateChangeFocusSize) return SetSize(focusSize);
    TweenValue(*this, unfocusSize, focusSize, focusZoomTime, [this](float size) { SetSize(size); });
}

void PvpGameplayCameraController::OnLateFrame() {
    if (!target) return;
    const float share = std::clamp(speed * Time::Delta(), 0.0f, 1.0f);
    GetTransform().SetPosition(glm::mix(GetTransform().Position(), target->GetTransform().Position(), share));
}

void PvpGameplayCameraController::SetSize(float size) {
    for (const Ref<Camera>& camera : controllingCameras) {
        if (camera) camera->orthographicSize = size;
    }
}

void PvpGameplayAudioListenerController::OnCreated() {
    Listen(CoreGameplayEventID::OnSetLocalHero, this, &PvpGameplayAudioListenerController::OnSetLocalHero);
}

void PvpGameplayAudioListenerController::OnLateFrame() {
    if (target) GetTransform().SetPosition(target->GetTransform().Position());
}

void PvpGameplayAudioListenerController::OnSetLocalHero(ArenaHero* hero) {
    if (hero) target = &hero->GetObject();
}

} // namespace arena
