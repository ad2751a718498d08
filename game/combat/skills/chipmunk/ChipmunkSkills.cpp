#include "game/combat/skills/chipmunk/ChipmunkSkills.h"

#include "engine/core/Log.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"

namespace game {

// ---- Two blows in turn

void ChipmunkSkill1::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    const auto seconds = [&](std::string_view label) { return static_cast<float>(values.Whole(label)); };
    // The labels of the animations are numbered the other way round.
    phases[0] = {.castingVfxId = 102,
                 .hitVfxId = 103,
                 .castPoint = 0.01f,
                 .hitCooldown = row.Cooldown,
                 .missCooldown = seconds("miss_cooldown"),
                 .animation = values.Text("anim_skill2")};
    phases[1] = {.castingVfxId = 104,
                 .hitVfxId = 105,
                 .castPoint = 0.22f,
                 .hitCooldown = seconds("phase2_cooldown"),
                 .missCooldown = seconds("miss_phase2_cooldown"),
                 .animation = values.Text("anim_skill1")};
}

void ChipmunkSkill1::Execute() {
    const Phase& phase = phases[isPhase2];
    SpellData.CastAnimation = phase.animation;
    SpellData.AnimationCastPoint = phase.castPoint;
    HitVfxIds = {phase.hitVfxId};
    CastingVfxIds = {phase.castingVfxId};
    Skill::Execute();
}

void ChipmunkSkill1::ApplyAoeEffect(const std::shared_ptr<CastInfo>& cast, const Units& targets,
                                    SpellProjectile* projectile, ApplyEffectType phase) {
    Skill::ApplyAoeEffect(cast, targets, projectile, phase);
    if (IsAoeMiss) return;
    const std::vector<int> buffs = GetAllBuffs(*this);
    if (buffs.size() < phases.size()) return engine::Log::Error("Set up buffs incorrect");
    ApplyBuffs(std::span(&buffs[isPhase2], 1), Owner.Get(), nullptr);
}

float ChipmunkSkill1::GetCoolDown() const {
    const float seconds = IsAoeMiss ? phases[isPhase2].missCooldown : phases[isPhase2].hitCooldown;
    if (!Owner) return seconds;
    const auto& rate = Equipment ? BaseStatDefinitions::weapon_skill_cd_rate : BaseStatDefinitions::hero_skill_cd_rate;
    return seconds * (1 - Owner->Stats().Total(rate));
}

void ChipmunkSkill1::FinishCooldown() {
    Skill::FinishCooldown();
    isPhase2 = !IsAoeMiss && !isPhase2;
}

// ---- The barrage

void ChipmunkSkill2::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    volleys.interval = values.Thousandths("interval_damage");
    chipmunkSpell1Id = values.Whole("id_spell1");
    timeReduceCooldown = values.Thousandths("time_reduce_cooldown");
}

void ChipmunkSkill2::AddListeners() {
    Listen(EventID::GameLevelCleared, &ChipmunkSkill2::OnLevelCleared);
}

void ChipmunkSkill2::StartChannel() {
    Skill::StartChannel();
    if (interrupted) return;
    LockActiveOtherOwnerSpell(true);
    if (!SpellData.CastAnimation.empty()) {
        const float haste = SpellData.UseAttackCastPoint ? Owner->Stats().Total(BaseStatDefinitions::attack_spd) : 0;
        PlayOwnerAnimation(SpellData.CastAnimation, SpellData.CastAnimationSpeed * (1 + haste));
    }
    volleys.left = 0;
    if (SpellData.DashVulnerable) votes.Add(*Owner, {&CharacterStatus::IgnoreDamage});
}

void ChipmunkSkill2::ChannelingUpdate(float deltaTime) {
    Skill::ChannelingUpdate(deltaTime);
    if (!interrupted && volleys.Advance(deltaTime)) engine::Start(LaunchProjectiles());
}

void ChipmunkSkill2::FinishChannel() {
    Skill::FinishChannel();
    PlayFinishAnimation();
    TakeBack();
}

void ChipmunkSkill2::StartCooldown() {
    Skill::StartCooldown();
    LockActiveOtherOwnerSpell(false);
}

void ChipmunkSkill2::Interrupt() {
    Skill::Interrupt();
    PlayFinishAnimation();
}

void ChipmunkSkill2::ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) {
    const bool isHit = CanHit(unit, projectile); // asked first: the hit records the unit, and may end the blob
    Skill::ProjectileHitCharacter(unit, projectile);
    if (!isHit || !Owner) return;
    if (const auto first = Owner->GetSpellByID(chipmunkSpell1Id)) {
        first->SetCurrentCooldown(first->CurrentCooldown - timeReduceCooldown);
    }
}

void ChipmunkSkill2::PlayFinishAnimation() {
    // Death interrupts, too, and the dead must not get up again.
    if (SpellData.CastAnimation.empty() || !Owner || Owner->IsDead()) return;
    PlayOwnerAnimation(SpellData.FinishCastAnimation, SpellData.FinishCastAnimationSpeed);
}

void ChipmunkSkill2::OnLevelCleared() {
    if (State == SpellState::Casting || State == SpellState::Channeling) Interrupt();
}

} // namespace game
