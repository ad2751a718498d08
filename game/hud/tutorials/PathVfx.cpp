#include "game/hud/tutorials/PathVfx.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/units/AttackableUnit.h"

#include <algorithm>

using namespace engine;

namespace game {

void PathVfx::Init() {
    arrowPool = std::make_unique<Pool>(
        [this](SceneObject* parent) -> SceneObject& { return Instantiate(arrow->GetObject(), parent); });
}

void PathVfx::Play() {
    isPlay = true;
    cTimed = 0;
}

void PathVfx::OnReset() {
    isPlay = false;
    KillTweens(*this);
}

void PathVfx::NewPath() {
    if (!isPlay || !endPos->IsActive() || !NormalGameControllerStates::Hero()) return;
    cTimed += Time::Delta();
    if (cTimed < intervalSpawnArrow) return;
    cTimed = 0;

    const Ref<Renderer> flying = arrowPool->Take(&GetObject()).GetComponent<Renderer>();
    Place(*flying, 0);
    flying->GetObject().SetActive(true);
    TweenValue(*this, 0.f, 1.f, 1 / arrowSpeed, [this, flying](float way) { Place(*flying, way); })
        .SetEase(Ease::Linear)
        .SetOnPhysicsStep()
        .OnKill([this, flying] {
            if (flying) arrowPool->GiveBack(flying->GetObject());
        });
}

void PathVfx::Place(Renderer& flying, float way) const {
    const AttackableUnit* hero = NormalGameControllerStates::Hero();
    if (!hero) return;
    const glm::vec3 ahead = endPos->GetTransform().Position() - hero->Position();
    flying.GetTransform().SetPosition(hero->Position() + way * ahead);
    // A flat shape lies on the ground when it is tipped over.
    flying.GetTransform().SetRotation(Rotation::FromEuler({90, glm::degrees(std::atan2(ahead.x, ahead.z)), 0}));
    flying.OwnMaterial().Set("_Opacity", OpacityAt(way));
}

float PathVfx::OpacityAt(float way) const {
    const bool isRising = way < center;
    const float span = isRising ? center : 1 - center;
    const float share = span > 0 ? std::clamp((isRising ? way : 1 - way) / span, 0.f, 1.f) : 0;
    return std::lerp(isRising ? startAlpha : endAlpha, 1.f, share);
}

} // namespace game
