// How a unit takes hits and heals, and how it dies.
#include "game/combat/core/units/AttackableUnit.h"
#include "engine/core/Log.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterHandlers.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/presentation/effects/AVisualEffectFeedBack.h"
#include "game/presentation/effects/VfxManager.h"
#include "game/presentation/sounds/SfxManager.h"

namespace game {
namespace {

bool IsInNormalAttack(const AttackableUnit& unit) {
    return unit.CurrentSpell && unit.CurrentSpell->SpellData.SpellSlotType == SpellSlotType::NormalAttackSlot;
}

} // namespace

// Hits and heals

bool AttackableUnit::CanTakeDamage(DamageType) const {
    const bool isImmune = statusHandler && Status().IgnoreDamage.GetValue();
    // A monster is there before its strength is known, and without health the first hit would kill it.
    const bool hasHealth = Stats().MaxHealthPoint() > 0;
    return !isImmune && !GodMode && hasHealth;
}

float AttackableUnit::ResistPhysicDamage(float damage) const {
    return damage - std::abs(Stats().Total(BaseStatDefinitions::def));
}

void AttackableUnit::TakeDamage(const DamageInfo& hit) {
    const bool lands = !hit.IsMissed && !hit.IsBlocked;
    const float amount = lands ? LoseHealth(hit.PhysicDamage) : hit.PhysicDamage;

    if (hit.FromUnit && IsInNormalAttack(*hit.FromUnit)) {
        const auto attackerPerks = hit.FromUnit->CharacterNFTSpell;
        attackerPerks->SetAtkAdditionalData(hit.TargetUnit.Get(), amount);
        attackerPerks->TriggerAtAtk();
    }
    if (isDead || Released) return;
    if (ShouldBeDead()) return Die({.Killer = hit.FromUnit, .Victim = this, .CauseSpell = hit.SpellSource});

    if (hit.Metadata.IsBlockedFromBodyShield) DisableBodyShield();
    GameplayHelper::TriggerBuffEventProcess({this, BuffEventType::GotHurt});
    CharacterNFTSpell->SetTakeDamgeAdditionalData(hit.FromUnit.Get(), amount);
    CharacterNFTSpell->TriggerAtTakeDamage();
    if (!isDead) Start(PlayHitReaction());
}

float AttackableUnit::LoseHealth(float damage) {
    CharacterStats& stats = Stats();
    const float lastHp = stats.CurrentHealthPoint;
    if (stats.CurrentHpVirtual > 0) {
        const float absorbed = std::min(damage, stats.CurrentHpVirtual);
        stats.CurrentHpVirtual -= absorbed;
        damage -= absorbed;
        if (damage > 0) stats.MaxHpVirtual = 0; // the shield is broken
    }
    stats.CurrentHealthPoint = std::max(0.0f, lastHp - damage);
    PostHpChange(lastHp);
    return damage;
}

engine::Task<> AttackableUnit::PlayHitReaction() {
    PlayAnimation(AnimationStates::hit);
    if (auto* feedback = VisualEffectFeedback()) co_await feedback->PlayHitEffectAsync(*this);
    if (auto* animations = AnimationController()) animations->ResetTriggerAnimation(AnimationStates::hit);
}

void AttackableUnit::TakeHeal(const HealInfo& heal) {
    CharacterStats& stats = Stats();
    const float lastHp = stats.CurrentHealthPoint;
    if (lastHp == stats.MaxHealthPoint()) return;
    stats.CurrentHealthPoint = std::min(stats.MaxHealthPoint(), lastHp + heal.HealAmount);
    PostHpChange(lastHp);
}

void AttackableUnit::PostHpChange(float lastHp) {
    const CharacterStats& stats = Stats();
    APIEventManager::Dispatcher().PostEvent(EventID::CharacterHpChange,
                                            CharacterHpChangeEventData{.character = this,
                                                                       .lastHp = lastHp,
                                                                       .newHp = stats.CurrentHealthPoint,
                                                                       .maxHp = stats.MaxHealthPoint(),
                                                                       .newVirtualHP = stats.CurrentHpVirtual,
                                                                       .maxVirtualHP = stats.MaxHpVirtual});
}

void AttackableUnit::DisableBodyShield() {
    const std::shared_ptr<Spell> shield = GetSpellByID(SKILL_BODY_SHIELD_ID);
    if (!shield) return;
    engine::Log::Debug("disable body shield");
    shield->Interrupt();
}

// Death

bool AttackableUnit::ShouldBeDead() const {
    return Stats().CurrentHealthPoint < 1 && !IsUndying;
}

void AttackableUnit::Die(const CharacterDieParameters& death) {
    if (!CanDie() || !BeginDeath(death)) return;
    PlayDieSfx();
    PlayDieAnimation();
    if (!Released) Start(PlayDeath(death));
}

void AttackableUnit::KillSelf(std::shared_ptr<Spell> cause) {
    Die({.Killer = this, .Victim = this, .CauseSpell = std::move(cause)});
}

bool AttackableUnit::BeginDeath(const CharacterDieParameters& death) {
    const engine::Ref<AttackableUnit> thisLife = this;
    isDead = true;
    StopDashing();
    StopMovement(); // After the dash, because only then does a monster's agent hear it.
    SetCollidersActive(false);
    APIEventManager::Dispatcher().PostEvent(EventID::CharacterDie, &death);
    return thisLife && !Released;
}

void AttackableUnit::PlayDieSfx() {
    if (CharacterBuffs* buffs = CharacterBuff()) buffs->ProcessEvents(BuffEventType::OnCharacterDie);
    if (charData.HasDieSfx()) SfxManager::Instance().PlayPreset(charData.DieSfxID, Position(), this);
}

void AttackableUnit::PlayDieAnimation() {
    if (auto* animations = AnimationController()) {
        animations->PauseBoolAnimation(AnimationStates::stun);
        animations->ResetTriggerAnimation(AnimationStates::hit);
    }
    PlayAnimation(AnimationStates::die);
}

engine::Task<> AttackableUnit::PlayDeath(CharacterDieParameters death) {
    if (auto* feedback = VisualEffectFeedback()) co_await feedback->PlayDeathEffectAsync(death);
    PlayDieVfx();
    CancelCurrentSpell();
}

void AttackableUnit::PlayDieVfx() {
    if (!charData.HasDieVfx()) return;
    VfxManager::Instance().VisualizeVfx(charData.DieVfxID, Position(), glm::identity<glm::quat>(), this);
}

} // namespace game
