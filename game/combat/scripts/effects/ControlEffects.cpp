#include "game/combat/scripts/effects/ControlEffects.h"

#include "engine/core/Log.h"
#include "engine/core/Maths.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/core/events/APIEventManager.h"

using namespace engine;

namespace game {

// Stun

StunEffect::StunEffect(const BuffEffectSetup& setup) : ABuffEffect(setup) {
    APIEventManager::Dispatcher().RegisterListener(EventID::GameStateChanged, this, &StunEffect::OnGameStateChanged);
}

bool StunEffect::IsImmune() const {
    return TargetUnit && TargetUnit->Status().IgnoreStun.GetValue();
}

void StunEffect::OnAdd() {
    if (!IsImmune()) Log::Debug("ON ADD STUNNNN");
}

void StunEffect::OnTrigger() {
    if (IsImmune()) return;
    Log::Debug("TRIGGER STUNNNN");
    TriggerStun();
}

void StunEffect::TriggerStun() {
    if (!TargetUnit || TargetUnit->IsDead()) return;
    AttackableUnit& target = *TargetUnit;
    votes.Add(target, {&CharacterStatus::Stun});
    if (BaseAnimationController* animations = target.AnimationController()) {
        animations->ResetTriggerAnimation(AnimationStates::hit);
        animations->PlayBoolAnimation(AnimationStates::stun);
    }
    if (auto spell = target.CurrentSpell) spell->Interrupt();
    target.CurrentSpell = nullptr;
    target.StopMovement();
}

void StunEffect::OnEnd() {
    Log::Debug("ON END STUNNNN");
    if (!TargetUnit || TargetUnit->IsDead()) return;
    AttackableUnit& target = *TargetUnit;
    votes.Release();
    if (target.Status().Stun.GetValue()) return; // another stun still holds
    if (BaseAnimationController* animations = target.AnimationController()) {
        animations->PauseBoolAnimation(AnimationStates::stun);
    }
    target.StartMovement();
}

void StunEffect::OnGameStateChanged(GameStates state) {
    if (state == GameStates::LevelCleared) OnEnd();
}

// Knock-back

void KnockBackEffect::OnTrigger() {
    if (!TargetUnit || TargetUnit->Status().IgnoreKnockBack.GetValue()) return;
    TargetUnit->DashToDirection(CreateDashParameter(), true);
}

DashParameter KnockBackEffect::CreateDashParameter() {
    // The dash keeps the effect, because the buff may be dropped while the unit still slides.
    auto self = std::static_pointer_cast<KnockBackEffect>(shared_from_this());
    return {.UseCalculatedDistance = true,
            // A unit that turns meanwhile slides on where the way was measured, not into a pit beside it.
            .GetDirection = [direction = GetKnockBackDirection()] { return direction; },
            .GetSpeed = [speed = knockBackSpeed] { return speed; },
            .GetEstimateDistance = [distance = knockBackDistance] { return distance; },
            .GetCalculatedDistance = [self] { return self->GetCalculateDistance(); }};
}

glm::vec3 KnockBackEffect::GetKnockBackDirection() const {
    if (!TargetUnit) return {};
    bool isPushedByAnother = FromUnit && FromUnit != TargetUnit;
    glm::vec3 direction =
        isPushedByAnother ? Normalized(TargetUnit->Position() - FromUnit->Position()) : -TargetUnit->FaceDirection();
    return {direction.x, 0, direction.z};
}

float KnockBackEffect::GetCalculateDistance() const {
    const GameObjectMovementController* mover = TargetUnit ? TargetUnit->MoveController() : nullptr;
    if (!mover) return 0;
    glm::vec3 start = TargetUnit->Position();
    glm::vec3 end = GameplayHelper::GetDashFinalPosition(start, start + GetKnockBackDirection() * knockBackDistance,
                                                         mover->CharacterRadius(), mover->GetObstacleLayerMask());
    return glm::distance(start, end);
}

// Toss

KnockInAirborneBuffEffect::KnockInAirborneBuffEffect(const BuffEffectSetup& setup) : ABuffEffect(setup) {
    APIEventManager::Dispatcher().RegisterListener(EventID::CharacterDie, this,
                                                   &KnockInAirborneBuffEffect::OnCharacterDie);
}

KnockInAirborneBuffEffect::~KnockInAirborneBuffEffect() {
    knockInAirborneSequence.Kill(); // a unit that returns to its pool in mid-air must not come back floating
}

void KnockInAirborneBuffEffect::OnTrigger() {
    knockInAirborneSequence.Kill();
    if (!TargetUnit) return;
    SceneObject& holder = TargetUnit->GraphicHolder();
    if (&holder == &TargetUnit->GetObject()) return; // moving it would move the unit

    knockInAirborneSequence =
        StartSequence(holder)
            .Append(TweenLocalPosition(holder, {0, height, 0}, duration / 2).SetEase(Ease::OutQuint))
            .Append(TweenLocalPosition(holder, {0, 0, 0}, duration / 2).SetEase(Ease::OutQuint));
    knockInAirborneSequence.OnKill([lifted = Ref<SceneObject>(&holder)] {
        if (lifted) lifted->GetTransform().SetLocalPosition({0, 0, 0}); // the battle may end in mid-air
    });
}

void KnockInAirborneBuffEffect::OnCharacterDie(const CharacterDieParameters& death) {
    if (death.Victim == TargetUnit) knockInAirborneSequence.Kill();
}

} // namespace game
