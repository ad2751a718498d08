#include "game/presentation/effects/JackHeadAttachingScript.h"

#include "engine/core/Maths.h"
#include "engine/core/Rotation.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/units/AttackableUnit.h"

using namespace engine;

namespace game {

void JackHeadAttachingScript::OnStarted() {
    projectile = GetInParents<SpellProjectile>();
    if (!projectile) return;
    restPosition = headTransform->GetTransform().LocalPosition();
    TweenValue(*this, -moveDistance, moveDistance, duration, [this](float distance) {
        Lunge(distance);
    }).SetLoops(Tween::endless, LoopKind::Yoyo);
}

void JackHeadAttachingScript::Lunge(float distance) {
    const AttackableUnit* target = projectile ? projectile->Target.Get() : nullptr;
    if (!headTransform || !target || target->IsDead()) return;
    Transform& head = headTransform->GetTransform();
    const glm::vec3 direction = Normalized(target->Position() - head.Position());
    head.SetLocalPosition(restPosition + direction * distance);
    head.SetRotation(Rotation::Facing(direction));
}

} // namespace game
