/*
 * Supplies the special shots of two stacking guns and the stat that their stacks raise. The gun
 * base calls CreateSpecialBullet for the bullets of a burst begun at full stack, and SpendStack
 * once that shot is triggered. The pistol's bullet acts when it dies, by leaving a laser that is
 * watched as ground. The submachine gun's bullet acts when it hits, by dealing area damage around
 * the point of impact.
 */
#include "game/arena/abilities/weapons/NftGunAttacks.h"

#include "engine/core/Log.h"
#include "game/arena/core/PresentationEvents.h"

namespace arena {

// The pistol

auto NftPistolAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::MoveSpeed, .flatBonus = Data().moveSpeedPerStack}};
}

void NftPistolAttackSpell::CreateSpecialBullet(int index, const SpellExecuteData& data) {
    ArenaProjectile* bullet = SpawnBullet(Data().specialProjectileId, index, data);
    if (!bullet) return;
    // No hit handler is added, so contact with a target has no effect of its own. The laser takes
    // the place and rotation the bullet has when it dies.
    bullet->onDie.Add(this, &NftPistolAttackSpell::CreateLaser);
    bullet->Launch({.lifeTime = Data().specialProjectileLifetime, .speed = CalculateBulletSpeed()});
}

void NftPistolAttackSpell::CreateLaser(ArenaProjectile& dyingBullet) {
    engine::Log::Debug("Create laser");
    ArenaProjectile* laser = SpawnProjectile(Data().laserProjectileId, dyingBullet.Position(), dyingBullet.Rotation());
    if (!laser) return;
    WatchGround(*laser);
    laser->Launch({.lifeTime = Data().laserProjectileLifetime});
}

bool NftPistolAttackSpell::TakesGroundBuff(ArenaEntity& entity) const {
    // ValidateTeam is asked last, about entities that are still present, alive and on a defined
    // team.
    return !entity.IsRemoved() && !HasDied(entity) && entity.Team() != ArenaTeam::Undefined && ValidateTeam(entity);
}

// The submachine gun

auto NftUziAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::AtkSpeed, .flatBonus = Data().attackSpeedPerStack}};
}

void NftUziAttackSpell::OnCountingHit() {
    // AddStack would do nothing at full stack either, but returning here also skips the log line.
    if (IsStackFull()) return;
    AddStack();
    engine::Log::Debug("current stack: {}", CurrentStack());
}

void NftUziAttackSpell::SpendStack() {
    // The shooter is pushed against the way he faces: facing (1, 0, 0) gives (-1, 0, 0). This
    // happens once per shot, however many bullets the burst has.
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
    // A prop sets the bullet off without a chance to evade. An entity that evades or can't be
    // attacked leaves the bullet flying, since the removal below isn't reached.
    if (!isProp && (!entity.AsAttackable() || entity.AsAttackable()->EvadeHit())) return;

    const glm::vec3 center = isProp ? projectile.Position() : entity.Position();
    RaiseShowVfx({.vfxId = Data().aoeVfxId, .position = center});
    ApplyAoe(center);
    projectile.SetRemoved();
}

void NftUziAttackSpell::ApplyAoe(const glm::vec3& center) {
    const Entities targets = ValidTargets(OverlapsSphere(center, FromThousandths(Data().aoeRadius)));
    // Each target takes the full amount, not a share of it: 200 attack damage at 50 percent deals
    // 100 to everyone in the sphere. The bullet deals no separate damage to the entity it struck.
    const float damage = GetAttackDamage() * Data().aoeDamagePercent / 100;
    for (ArenaEntity* target : targets) ApplyDamage(damage, *target);
}

} // namespace arena
