#pragma once
#include "engine/core/Destroyable.h"

namespace engine {
struct Contact;
}

namespace game {

class CollisionDetector;
class Spell;
class SpellProjectile;
struct DashMetaData;

/// A behaviour that a buff attaches to a spell with `AddScript`. Each hook runs before the spell's own step of that
/// name, except `OnSpellReloadDone` and the "Post" hooks, which follow it.
class ISpellScript {
public:
    virtual ~ISpellScript() = default;

    engine::Ref<game::Spell> Spell;

    virtual void OnUpdate(float deltaTime) {}

    virtual void OnSpellPreCast() {}
    virtual void OnSpellCast() {}
    virtual void OnSpellPostCast() {}
    virtual void OnSpellPreChannel() {}
    virtual void OnSpellChanneling() {}
    virtual void OnSpellPostChanneling() {}

    virtual void LaunchProjectiles() {}
    virtual void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) {}
    virtual void OnSpellProjectileCollideHit(CollisionDetector& detector, const engine::Contact& contact,
                                             SpellProjectile& projectile) {}
    virtual void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {}

    // A plain spell doesn't forward these five.
    virtual void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {}
    virtual void OnSpellProjectileTriggerHitExit(CollisionDetector& detector, SpellProjectile& projectile) {}
    virtual void OnSpellProjectileCollideHitStay(CollisionDetector& detector, const engine::Contact& contact,
                                                 SpellProjectile& projectile) {}
    virtual void OnSpellProjectileCollideHitExit(CollisionDetector& detector, const engine::Contact& contact,
                                                 SpellProjectile& projectile) {}
    virtual void OnSpellProjectileMove(SpellProjectile& projectile) {}

    virtual void OnSpellReloading() {}
    virtual void OnSpellAmmoLoaded() {}
    virtual void OnSpellReloadDone() {}

    virtual void OnSpellStartDashing(DashMetaData& dash) {}
    virtual void OnSpellDashing(DashMetaData& dash) {}
    virtual void OnSpellStopDashing(DashMetaData& dash) {}
};

} // namespace game
