#pragma once
#include "game/arena/world/props/FixedEntity.h"
#include "game/arena/world/props/IStaticMapProp.h"

namespace arena {

/// A wall, rock or fence of the scene. Attacks find it like any entity, and leave it as it is. The server and every
/// client have their own, and nothing about it is sent.
class HardProp : public FixedEntity, public IStaticMapProp, public IArenaAttackableEntity {
public:
    REFLECT_DERIVED(HardProp, FixedEntity, walkable, preventBulletGoThrough, model)

    bool Walkable() const override { return walkable; }
    bool PreventBulletGoThrough() const override { return preventBulletGoThrough; }
    void Remove() override { isRemoved = true; }

    bool IsDead() const override { return false; }
    engine::Task<bool> IsDeadAsync() override { co_return false; }
    bool CanTakeDamage() const override { return false; }
    bool CanTakeHeal() const override { return false; }
    bool CanDie() const override { return false; }
    float ReduceDamage(float inputDamage) const override { return inputDamage; }
    float AmplifyHeal(float inputHeal) const override { return inputHeal; }
    bool EvadeHit() const override { return false; }
    float GetMaxHp() const override { return 0; }
    float GetCurrentHp() const override { return 0; }
    float GetAttackDamage() const override { return 0; }
    void TakeDamage(ArenaEntity* from, float damage, bool shouldReveal) override {}
    void TakeHeal(ArenaEntity* from, float heal) override {}
    void Die(ArenaEntity* suspect) override {}

    bool IsMirrored() const override { return false; }
    void OnCreated() override;

private:
    bool walkable = false;
    bool preventBulletGoThrough = false;
};

/// An outer wall: a hard prop that needs only a collider beside it, since it brings its own detector.
class LevelBoundary : public HardProp {
public:
    REFLECT_DERIVED(LevelBoundary, HardProp)

    void OnCreated() override;
};

} // namespace arena
