/*
 * Registers nine flight scripts with ProjectileCreator, each by its class. The three that
 * StraightFlights.h describes as scripts of a fly type aren't among them.
 */
#include "game/combat/scripts/projectiles/ArcFlights.h"
#include "game/combat/scripts/projectiles/StraightFlights.h"
#include "game/combat/scripts/projectiles/TetheredFlights.h"

namespace game {

void AddProjectileScripts() {
    ProjectileCreator::Add<AttachTargetProjectile>();
    ProjectileCreator::Add<BananaSkill3Bullet>();
    ProjectileCreator::Add<BlockShieldProjectile>();
    ProjectileCreator::Add<ElementalBallProjectile>();
    ProjectileCreator::Add<MonsterCactus4Bullet>();
    ProjectileCreator::Add<OrangeBounceProjectile>();
    ProjectileCreator::Add<OrbitProjectile>();
    ProjectileCreator::Add<ThrowBackProjectile>();
    ProjectileCreator::Add<ThrowedBombProjectile>();
}

} // namespace game
