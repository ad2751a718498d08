#include "game/combat/skills/cococopter/CococopterSkill.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

void CococopterSkill::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    dameInterval = values.Thousandths("dame_interval");
    explosionProjectID = values.Whole("explosion_projectile_id");
}

void CococopterSkill::OnSpellCast() {
    Skill::OnSpellCast();
    if (Owner) castInfo->TargetPosition = Owner->Position();
}

void CococopterSkill::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    const bool isFuse = IsOwnRow(projectile);
    Skill::OnSpellProjectileReachedDestination(isInterrupted, projectile);
    if (isFuse && !isInterrupted && Owner) engine::Start(LaunchAoeProjectitles());
}

engine::Task<> CococopterSkill::LaunchAoeProjectitles() {
    const auto explosion = co_await LaunchAt(explosionProjectID, Owner->Position());
    ApplyVfxForProjectile(explosion.Get(), ProjectileVfxIds);
}

void CococopterSkill::OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) {
    if (projectile.Data.ProjectileID == explosionProjectID) Skill::OnSpellProjectileTriggerHit(detector, projectile);
}

void CococopterSkill::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    if (projectile.Data.ProjectileID == explosionProjectID) HitOnContact(detector, projectile, dameInterval);
}

} // namespace game
