#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/combat/skills/LingeringSkill.h"

namespace game {

/// Spins and launches at intervals along the up axis of the part "Body". A spray outlasts its cast and interrupts.
class BomeGranadeSkill2 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"timeRotate", "intervalShoot"};
    static void CheckRow(const game::SpellData& row);

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;
    void FinishCast() override;
    void TakeBack() override;
    engine::Task<> Spray();
    void AimAlongBody();
    bool HasLivingOwner() const;

    int timeRotate = 0;    // milliseconds
    int intervalShoot = 0; // milliseconds
    bool isShoot = false;  // the running cast has begun its spray
};

/// A lingering projectile that hits at most once in an interval, whoever enters it or stays in it.
class BomeGranadeSkill3 : public LingeringSkill {
public:
    static constexpr ScriptLabel labels[]{"intervalHit"};

    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;

    float intervalHit = 0; // seconds
    bool canHit = true;
};

/// Lays its object on its side and turns it about the vertical, so that its up axis sweeps the ground. It aims
/// `BomeGranadeSkill2` from a figure's loose part "Body".
class SprayTurntable : public engine::Component {
public:
    float turnSpeed = 90; // degrees a second
    REFLECT(SprayTurntable, turnSpeed)

    void OnFrame() override;

private:
    float yaw = 0;
};

} // namespace game
