#include "game/arena/abilities/weapons/NftGunAttacks.h"

#include "engine/core/Log.h"
#include "game/arena/core/PresentationEvents.h"

#include <ranges>
#include <utility>

namespace arena {

// The pistol

auto NftPistolAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::MoveSpeed, .flatBonus = Data().moveSpeedPerStack}};
}

void NftPistolAttackSpell::CreateSpecialBullet(int index, const SpellExecuteData& data) {
    ArenaProjectile* bullet = SpawnBullet(Data().specialProjectileId, index, data);
    if (!bullet) return;
    bullet->onDie.Add(this, &NftPistolAttackSpell::CreateLaser);
    bullet->Launch({.lifeTime = Data().specialProjectileLifetime, .speed = CalculateBulletSpeed()});
}

void NftPistolAttackSpell::CreateLaser(ArenaProjectile& dyingBullet) {
    engine::Log::Debug("Create laser");
    ArenaProjectile* laser = SpawnProjectile(Data().laserProjectileId, dyingBullet.Position(), dyingBullet.Rotation());
    if (!laser) return;
    laser->onHitStay.Add(this, &NftPistolAttackSpell::OnLaserHitStay);
    laser->onHitExit.Add(this, &NftPistolAttackSpell::OnLaserHitExit);
    laser->Launch({.lifeTime = Data().laserProjectileLifetime});
}

void NftPistolAttackSpell::OnLaserHitStay(ArenaEntity& entity, ArenaProjectile&) {
    const bool isListed = std::ranges::count(hitEntities, &entity, &engine::Ref<ArenaEntity>::Get) > 0;
    if (!isListed && LaserValidateTarget(entity)) hitEntities.emplace_back(&entity);
}

void NftPistolAttackSpell::OnLaserHitExit(ArenaEntity& entity, ArenaProjectile&) {
    if (LaserValidateTarget(entity))
        std::erase_if(hitEntities, [&](const auto& listed) { return listed.Get() == &entity; });
}

bool NftPistolAttackSpell::LaserValidateTarget(ArenaEntity& entity) const {
    const IArenaAttackableEntity* attackable = entity.AsAttackable();
    if (entity.IsRemoved() || (attackable && attackable->IsDead())) return false;
    return entity.Team() != ArenaTeam::Undefined && ValidateTeam(entity);
}

void NftPistolAttackSpell::LateRefresh(float lateDelta) {
    NftGunAttackSpell::LateRefresh(lateDelta);
    ApplyBuffHitEntities(lateDelta);
}

void NftPistolAttackSpell::ApplyBuffHitEntities(float delta) {
    currentBuffTick += delta;
    if (currentBuffTick < applyBuffTick) return;
    currentBuffTick = 0;
    const auto caught = std::exchange(hitEntities, {});
    for (const auto& entity : caught | std::views::reverse) {
        if (entity) GiveBuff(*entity, Data().laseBuffId);
    }
}

// The submachine gun

auto NftUziAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::AtkSpeed, .flatBonus = Data().attackSpeedPerStack}};
}

void NftUziAttackSpell::OnCountingHit() {
    if (IsStackFull()) return;
    AddStack();
    engine::Log::Debug("current stack: {}", CurrentStack());
}

void NftUziAttackSpell::SpendStack() {
    GiveBuff(*spellOwner, Data().knockBackBuffId, Normalized(-spellOwner->FaceDirection()));
    ResetStack();
}

void NftUziAttackSpell::CreateSpecialBullet(int index, const SpellExecuteData& data) {
    ArenaProjectile* bullet = SpawnBullet(Data().specialHitProjectileId, index, data);
    if (!bullet) return;
    bullet->onHit.Add(this, &NftUziAttackSpell::OnSpecialProjectileTriggerHit);
    bullet->Launch({.lifeTime = CalculateBulletLifeTime(), .speed = CalculateBulletSpeed()});
}

void NftUziAttackSpell::OnSpecialProjectileTriggerHit(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (ValidateTarget(&entity)) ApplySpecialEffect(entity, projectile);
}

void NftUziAttackSpell::ApplySpecialEffect(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (LetsBulletsThrough(entity)) return;
    const bool isProp = IsStaticMapProp(entity);
    if (!isProp && (!entity.AsAttackable() || entity.AsAttackable()->EvadeHit())) return;

    const glm::vec3 center = isProp ? projectile.Position() : entity.Position();
    RaiseShowVfx({.vfxId = Data().aoeVfxId, .position = center});
    ApplyAoe(center);
    projectile.SetRemoved();
}

void NftUziAttackSpell::ApplyAoe(const glm::vec3& center) {
    const Entities targets = ValidTargets(OverlapsSphere(center, static_cast<float>(Data().aoeRadius) / 1000));
    const float damage = GetAttackDamage() * Data().aoeDamagePercent / 100;
    for (ArenaEntity* target : targets) ApplyDamage(damage, *target);
}

} // namespace arena
