#pragma once
#include "game/combat/core/spells/Spell.h"
#include "game/content/Scripts.h"

// The normal attacks of guns and wands.

namespace game {

/// A plain shot, for which the hero raises the weapon.
class ShootSpell : public Spell {
public:
    void Interrupt() override;

protected:
    void StartCast() override;
    void FinishCast() override;
};

class CaneShootSpell : public ShootSpell {};

/// Its casting effects and its area centre on the shooter.
class ShotgunSpell : public ShootSpell {
public:
    glm::vec3 GetCastPosition(const CastInfo& cast) const override;
};

/// Its bullets pass through every unit, whatever their row's hit limit.
class RifleSpell : public Spell {
protected:
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;
};

/// With a full stack of hits, the next shot calls down a laser where it hits, or where it is a moment later. The laser
/// stays for its life time and keeps burning those who stand in it, one at a time.
class NFTPistolSpell : public ShootSpell {
public:
    static constexpr ScriptLabel labels[]{{"NFTPistolProjectileID", "ProjectileDatas"},
                                          {"buffId", "SpellBuffAddDatas"}};

    engine::Task<> LaunchProjectiles() override;
    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    engine::Task<> TurnShotIntoLaser();
    engine::Task<> CreateLaser(glm::vec3 position);
    engine::Task<> PauseLaser();

    int nftPistolProjectileId = 0;
    int buffId = 0;                       // of `SpellBuffAddDatas`, for whoever the laser burns
    bool isCreateLaser = false;           // a laser is loading or burning
    bool isUseMaxStackProjectile = false; // it is burning
    bool isHit = false;                   // it rests after a hit
};

/// With a full stack of hits, the next attack is a burst that throws the shooter back and refills the magazine.
class NFTUziSpell : public ShootSpell {
public:
    static constexpr ScriptLabel labels[]{{"subSpellId", "SpellDatas"}};

    using ShootSpell::Execute;
    bool Execute(AttackableUnit* target, const glm::vec3& direction) override;
    void OnUpdate(float deltaTime) override;
    void SetOwner(AttackableUnit* owner) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;

    int subSpellId = 0;
    std::shared_ptr<Spell> subSpell; // the burst, made on first use
};

} // namespace game
