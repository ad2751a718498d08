#pragma once
#include "engine/core/Task.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/ISpellScript.h"
#include "game/combat/scripts/effects/ABuffEffect.h"

#include <vector>

namespace game {

/// Lightning that jumps from a struck unit to the nearest one that it hasn't reached yet, and on from there. A chain
/// runs to its end whatever happens to the buff or script that began it, and several may be under way at once.
class ChainLightning {
public:
    int ShockTargets = 0;         // jumps at most
    float ShockDamagePercent = 0; // a fraction
    float ShockRange = 0;
    float ShockDelay = 0; // seconds before each jump
    int ElectroVfxID = 26;
    int ElectroConnectVfxID = 27;

protected:
    struct Chain {
        std::shared_ptr<Spell> spell;
        CastInfo cast;                       // each jump deals its damage with a copy
        engine::Ref<AttackableUnit> reached; // where the next jump begins
        std::vector<engine::Ref<InGameObject>> spared;
    };

    ~ChainLightning() = default;

    /// The unit where it begins shows the shock, but takes no damage from it.
    static engine::Task<> DoElectroJob(std::shared_ptr<const ChainLightning> lightning, Chain chain);

    virtual float JumpDamage(const Spell& spell) const = 0;
    virtual CastInfo JumpRecord(const CastInfo& cast, AttackableUnit& next) const { return cast; }

private:
    void ShowShock(Spell& spell, AttackableUnit& unit) const;
};

/// A projectile hit of the carrier starts a chain, at most once in its cooldown. A jump deals a fraction of the spell's
/// damage.
class ElectroEffect : public ABuffEffect, public ChainLightning {
public:
    static constexpr ScriptLabel labels[]{"shock_target_count", "shock_damage_percent", "shock_range", "shock_delay",
                                          "cooldown"};
    float Cooldown = 0; // seconds

    explicit ElectroEffect(const BuffEffectSetup& setup);
    BuffEffectType GetType() const override { return BuffEffectType::CastBullet; }
    void OnUpdate(float deltaTime) override;
    void OnTrigger(const ProcessBuffEventTriggerData& triggerData) override;

protected:
    /// Says whether this hit starts a chain, and fills in whom the chain must spare.
    virtual bool PrepareChain(const ProcessBuffEventTriggerData& hit, Chain& chain) const;
    float JumpDamage(const Spell& spell) const override;

private:
    float currentCooldown = 0;
};

/// The same for melee hits.
class MeleeElectroEffect : public ElectroEffect {
public:
    using ElectroEffect::ElectroEffect;

protected:
    bool PrepareChain(const ProcessBuffEventTriggerData& hit, Chain& chain) const override;
    CastInfo JumpRecord(const CastInfo& cast, AttackableUnit& next) const override;
};

/// Every projectile of its spell starts a chain. A jump deals the spell's damage, raised by the fraction and a flat
/// part.
class ElectroSpellScript : public ISpellScript,
                           public ChainLightning,
                           public std::enable_shared_from_this<ElectroSpellScript> {
public:
    float ShockDamageFlat = 0;
    bool MustBeUsedByWeapon = false;

    ElectroSpellScript(game::Spell& spell, int shockTargets, float shockDamagePercent, float shockDamageFlat,
                       float shockRange, float shockDelay, int electroVfxID, int electroConnectVfxID,
                       bool mustBeUsedByWeapon);

    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    float JumpDamage(const game::Spell& spell) const override;
};

} // namespace game
