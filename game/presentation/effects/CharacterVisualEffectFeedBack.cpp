#include "game/presentation/effects/CharacterVisualEffectFeedBack.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "engine/core/Time.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/core/GameHelper.h"

using namespace engine;

namespace game {
namespace {

constexpr double glowTime = 0.1; // seconds

bool SetGlow(GraphicObject* object, bool isOn) {
    return ForEachMaterial(
        object, [isOn](Material& material) { material.Set(GameHelper::MATERIAL_FRESNEL_ACTIVE, isOn ? 1.0f : 0.0f); });
}

glm::vec3 KnockBackDirection(const CharacterDieParameters& death) {
    if (!death.Killer || death.Killer->IsDead()) return -death.Victim->FaceDirection();
    return Normalized(death.Victim->Position() - death.Killer->Position());
}

template <class Variable>
void UseSharedUnlessSet(Ref<Variable>& variable, const std::string& name) {
    if (!variable) variable = Assets::TryLoad<Variable>("Variables/Feedback/" + name);
}

} // namespace

bool ForEachMaterial(GraphicObject* object, const std::function<void(Material&)>& change) {
    BaseGraphicPartManager* parts = object ? object->GraphicPartManager() : nullptr;
    if (!parts) return false;
    bool hasAny = false;
    for (const auto& [name, renderer] : parts->Parts()) {
        if (!renderer) continue;
        change(renderer->OwnMaterial());
        hasAny = true;
    }
    return hasAny;
}

void CharacterVisualEffectFeedBack::OnCreated() {
    UseSharedUnlessSet(hitEffectCooldown, "hitEffectCooldown");
    UseSharedUnlessSet(deathAnimationFreezeTime, "deathAnimationFreezeTime");
    UseSharedUnlessSet(deathSufferSpeed, "deathSufferSpeed");
    UseSharedUnlessSet(deathSufferDistance, "deathSufferDistance");
}

Task<> CharacterVisualEffectFeedBack::PlayHitEffectAsync(GraphicObject& target) {
    if (Time::Now() < nextGlowTime) return {};
    nextGlowTime = Time::Now() + hitEffectCooldown->Value();
    return Glow(&target);
}

Task<> CharacterVisualEffectFeedBack::Glow(Ref<GraphicObject> target) {
    if (!SetGlow(target.Get(), true)) co_return;
    glow = {};
    CancelToken token = glow.Token();
    try {
        co_await Delay(glowTime, TimeKind::Scaled, token);
    } catch (const Cancelled&) {
        if (!token.IsCancelled()) throw; // The unit itself has ended, so its damage path must not go on.
    }
    SetGlow(target.Get(), false);
}

Task<> CharacterVisualEffectFeedBack::PlayDeathEffectAsync(const CharacterDieParameters& death) {
    return FreezeAndSlide(death);
}

Task<> CharacterVisualEffectFeedBack::FreezeAndSlide(CharacterDieParameters death) {
    Ref<Animator> animator = graphicObject ? graphicObject->Animator() : nullptr;
    if (!animator) co_return;
    float speed = std::exchange(animator->speed, 0);
    if (GameObjectMovementController* mover = death.Victim->MoveController()) {
        mover->DoDashingJob(
            {.UseCalculatedDistance = true,
             .GetDirection = [death] { return KnockBackDirection(death); },
             .GetSpeed = [this] { return deathSufferSpeed->Value(); },
             .GetEstimateDistance = [this] { return deathSufferDistance->Value(); },
             .GetCalculatedDistance = [this, death] { return GetDeathKnockBackCalculatedDistance(death); }});
    }
    co_await DelayMs(deathAnimationFreezeTime->Value());
    if (animator) animator->speed = speed;
}

float CharacterVisualEffectFeedBack::GetDeathKnockBackCalculatedDistance(const CharacterDieParameters& death) const {
    const GameObjectMovementController& mover = *death.Victim->MoveController();
    glm::vec3 start = death.Victim->Position();
    glm::vec3 end = start + KnockBackDirection(death) * deathSufferDistance->Value();
    return glm::distance(
        start, GameplayHelper::GetDashFinalPosition(start, end, mover.CharacterRadius(), mover.GetObstacleLayerMask()));
}

} // namespace game
