#pragma once
#include "game/combat/core/spells/ISpellScript.h"
#include "game/combat/scripts/effects/NormalAttackEffects.h"

#include <vector>

namespace game {

/// When a projectile of its spell strikes a unit, a homing one flies on to the nearest other unit, and so on.
class RicochetSpellScript : public ISpellScript {
public:
    std::vector<float> RicochetDamages; // factors of the spell's damage, one for each ricochet
    float RicochetRange;
    float Cooldown; // seconds between two shots that begin a chain
    bool MustBeUsedByWeapon;
    bool DontApplyElectroEffect = true;

    RicochetSpellScript(game::Spell& spell, std::vector<float> ricochetDamages, float ricochetRange, float cooldown,
                        bool mustBeUsedByWeapon);

    void OnUpdate(float deltaTime) override;
    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    float currentCooldown = 0;
};

/// The shots of the carrier's weapon ricochet within `Cookie1` units, at most every `Cookie2` seconds, `Cookie3` times
/// (3 at most), with `Cookie4` to `Cookie6` times the damage.
class RicochetEffect : public ANormalAttackEffect {
public:
    explicit RicochetEffect(const BuffEffectSetup& setup);
    BuffEffectType GetType() const override { return BuffEffectType::CastBullet; }
    void OnAdd() override;
    void OnEnd() override;

private:
    std::shared_ptr<RicochetSpellScript> ricochetScript; // none without a normal attack
};

} // namespace game
