#include "game/combat/skills/jack/ThrownHead.h"

#include "engine/core/Log.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/records/HealInfo.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {
namespace {

constexpr float bossHealShare = 0.05f; // of its maximum hit points
constexpr int bossWithoutHeal = 505003;

} // namespace

void JackSkill02::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    attachingProjectileData = FindProjectileRow(values.Whole("attach_projectile_id"));
    projectileBackTime = values.Thousandths("head_fly_back_time");
}

void JackSkill02::AddListeners() {
    Listen(EventID::CharacterDie, &JackSkill02::OnCharacterDie);
}

void JackSkill02::OnUpdate(float deltaTime) {
    HeadSkill::OnUpdate(deltaTime);
    if (!IsAnyHeadOut()) attachedOnTarget = false;
}

engine::Task<> JackSkill02::LaunchProjectiles() {
    const Underway launching(*this);
    co_await HeadSkill::LaunchProjectiles();
}

void JackSkill02::ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) {
    if (!IsOwnRow(projectile) || attachedOnTarget || !CanHit(unit, projectile) || Owner->IsDead()) return;
    attachedOnTarget = true;
    const engine::Ref<AttackableUnit> victim = &unit;
    HeadSkill::ProjectileHitCharacter(unit, projectile);
    if (attachingProjectileData) engine::Start(AttachHead(victim));
}

engine::Task<> JackSkill02::AttachHead(engine::Ref<AttackableUnit> victim) {
    const Underway making(*this);
    attachingProjectile = co_await AttachProjectile(*attachingProjectileData, victim, true);
    WatchHead(attachingProjectile);
}

void JackSkill02::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    const bool isThrown = IsOwnRow(projectile);
    const bool isAttached =
        attachingProjectileData && projectile.Data.ProjectileID == attachingProjectileData->ProjectileID;
    if (!isThrown && !isAttached) return StartCooldown();
    engine::Log::Debug("{}", isThrown ? "Normal reach destination" : "Attach reach destination");
    engine::Start(BringBack(isInterrupted, &projectile, !isThrown));
}

engine::Task<> JackSkill02::BringBack(bool isInterrupted, engine::Ref<SpellProjectile> head, bool isAttached) {
    co_await TurnProjectileBackToHead(head, projectileBackTime);
    if (isAttached) {
        Heal();
        attachedOnTarget = false;
    }
    if (head) HeadSkill::OnSpellProjectileReachedDestination(isInterrupted, *head);
    StartCooldown();
}

engine::Task<> JackSkill02::OnCharacterDie(CharacterDieParameters death) {
    const auto head = attachingProjectile;
    if (!Owner || death.Victim != Owner || !head || !head->IsAlive()) co_return;
    co_await TurnProjectileBackToHead(head, projectileBackTime);
    Dismiss(head.Get());
}

void JackBossSkill1::Heal() {
    if (!Owner || Owner->CharData().CharID == bossWithoutHeal) return;
    GameplayHelper::TriggerTakeHealAction(
        {.From = Owner, .Target = Owner, .Amount = bossHealShare * Owner->Stats().MaxHealthPoint()});
}

} // namespace game
