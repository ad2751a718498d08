/*
 * Runs a normal attack through Idle, Casting and Cooldown. Execute enters Casting, Refresh passes
 * the frame to the handler of the current state, and the end of the cooldown returns to Idle. The
 * field overdue carries a frame's unused milliseconds from one phase to the next, so it is set
 * before a phase ends and taken as the next begins. RollHit works out what a strike does to an
 * entity, and Remember ties cast data to a projectile for as long as it lives.
 */
#include "game/arena/abilities/framework/NormalAttackSpell.h"

#include "game/arena/core/Milliseconds.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/GameLogic.h"
#include "game/arena/world/overhead/BarHandlers.h"
#include "game/core/MathHelper.h"

using game::MathHelper;

namespace arena {

void BaseArenaNormalAttackSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    TimedSpell::LoadSpellData(data);
    // CanCast accepts only Idle, so this is what makes a loaded spell ready to use.
    ChangeState(NormalAttackSpellState::Idle);
}

void BaseArenaNormalAttackSpell::Execute(const glm::vec3& direction, ArenaEntity* target) {
    TimedSpell::Execute(direction, target);
    spellOwner->SetCastingSpell(this);
    ChangeState(NormalAttackSpellState::Casting);
}

void BaseArenaNormalAttackSpell::ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) {
    if (Normalized(inputDirection) != glm::vec3(0)) return TimedSpell::ProcessExecuteData(inputDirection, inputTarget);
    // A zero direction means no aim was given: inputTarget is then ignored, and with nobody in
    // sight the attack goes where the owner faces.
    ArenaEntity* nearest = FindNearestEntity();
    selectedTarget = nearest;
    selectedDirection =
        nearest ? Normalized(nearest->Position() - spellOwner->Position()) : spellOwner->FaceDirection();
}

// States

void BaseArenaNormalAttackSpell::ChangeState(int nextState) {
    // The entry work comes before SetState, so listeners to the state change find the new phase's
    // times already set.
    if (nextState == NormalAttackSpellState::Casting) ChangeToCasting();
    if (nextState == NormalAttackSpellState::Cooldown) ChangeToCooldown();
    SetState(nextState);
}

void BaseArenaNormalAttackSpell::Refresh(float delta) {
    switch (CurrentState()) {
    // Leftover time counts only for a cast that starts before the next idle frame.
    case NormalAttackSpellState::Idle: overdue = 0; return IdleUpdate(delta);
    case NormalAttackSpellState::Casting: return CastingUpdate(delta);
    case NormalAttackSpellState::Cooldown: return CooldownUpdate(delta);
    default: return;
    }
}

void BaseArenaNormalAttackSpell::ChangeToCasting() {
    const float speed = OwnerStat(CharacterStatType::AtkSpeed);
    FaceToTarget();
    // At an attack speed of 1.25, a 500 ms cast takes 400 ms and its trigger moment moves forward
    // in proportion.
    BeginCast(Truncate(static_cast<float>(spellData->castDuration) / speed),
              Truncate(static_cast<float>(spellData->castTriggerFrame) / speed));
    // This must follow BeginCast, which sets the clock to 0.
    currentCastTime = TakeOverdue();
}

void BaseArenaNormalAttackSpell::FaceToTarget() {
    spellOwner->SetRotation(engine::Rotation::Facing(selectedDirection));
    auto* hero = dynamic_cast<ArenaHero*>(spellOwner.Get());
    if (!hero) return;
    if (selectedTarget) {
        hero->FaceToEntityForAWhile(selectedTarget.Get(), Const::ATTACK_SOFT_LOCK_ROTATION_TIME);
    } else {
        hero->FaceToDirectionForAWhile(selectedDirection, Const::ATTACK_SOFT_LOCK_ROTATION_TIME);
    }
}

void BaseArenaNormalAttackSpell::PlayAnimation(const std::string& trigger) {
    if (trigger.empty()) return;
    spellOwner->SetFloatAnimator(trigger + "_speed", OwnerStat(CharacterStatType::AtkSpeed));
    spellOwner->TriggerAnimator(trigger);
}

void BaseArenaNormalAttackSpell::CastingUpdate(float delta) {
    // Measured first, because the base call moves the clock and may finish the cast, which already
    // spends overdue on the cooldown. At 390 of 400 ms, a 30 ms frame leaves 20 for it.
    overdue = Overshoot(currentCastTime, delta, castDuration);
    TimedSpell::CastingUpdate(delta);
}

void BaseArenaNormalAttackSpell::FinishCast() {
    spellOwner->ClearCastingSpell(*this);
    ReleaseCastLocks();
    // Cancel ends up here too, so a cancelled cast still goes to StateAfterCast, by default the
    // cooldown.
    ChangeState(StateAfterCast());
}

void BaseArenaNormalAttackSpell::CooldownUpdate(float delta) {
    // With 5 ms of cooldown left, a 16 ms frame leaves 11 for the next cast.
    overdue = Overshoot(0, delta, currentCooldown);
    if (CountCooldown(delta)) ChangeState(NormalAttackSpellState::Idle);
}

void BaseArenaNormalAttackSpell::Cancel() {
    if (CanCancel()) FinishCast();
}

void BaseArenaNormalAttackSpell::Interrupt() {
    Cancel();
    TimedSpell::Interrupt();
}

// Hits

BaseArenaNormalAttackSpell::Hit BaseArenaNormalAttackSpell::RollHit(ArenaEntity& entity, float rawDamage) const {
    const IArenaAttackableEntity* target = entity.AsAttackable();
    if (!target || !target->CanTakeDamage()) return std::nullopt;
    const bool isCrit = RollCrit();
    const bool isMissed = target->EvadeHit();
    const float damage =
        GameLogic::GetTakeDamageHp(target, rawDamage, OwnerStat(CharacterStatType::CritDmgRate), isCrit);
    // An evaded hit still carries its full damage, so callers must look at isMissed before they
    // apply it.
    return TakeDamageData{
        .from = spellOwner, .target = &entity, .damage = damage, .isCrit = isCrit, .isMissed = isMissed};
}

bool BaseArenaNormalAttackSpell::RollCrit() const {
    return MathHelper::Random(0.0f, 1.0f) < OwnerStat(CharacterStatType::CritRate);
}

bool BaseArenaNormalAttackSpell::LandsOnFighter(const Hit& hit) {
    return hit && !hit->isMissed && hit->target && !IsStaticMapProp(*hit->target);
}

void BaseArenaNormalAttackSpell::Remember(ArenaProjectile& projectile, std::shared_ptr<SpellExecuteData> data) {
    rangeExecuteDatas[&projectile] = std::move(data);
    // The map is keyed by address, so the entry has to go when the projectile dies, or a later one
    // at the same address could find the old record.
    projectile.onDie.Add(this, &BaseArenaNormalAttackSpell::OnProjectileDie);
}

void BaseArenaNormalAttackSpell::ShowBulletBar(bool isShown, RangeAttackSpell* spell) const {
    if (auto* bar = spellOwner->GetComponent<CharacterBulletBarHandler>()) bar->ShowBulletBar(isShown, spell);
}

} // namespace arena
