#pragma once

namespace game {

class AttackableUnit;
class CollisionDetector;
class Spell;
class SpellProjectile;

/// The unit that a projectile of `spell` is about to hit, as a script sees it before the spell's own step. Null for
/// obstacles, friends and units that it has hit before, and with `mustBeWeapon` for all but a weapon's normal attack.
AttackableUnit* NewlyStruckUnit(const Spell* spell, bool mustBeWeapon, const CollisionDetector& detector,
                                const SpellProjectile& projectile);

} // namespace game
