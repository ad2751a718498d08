#pragma once
#include "game/arena/abilities/heroes/SkillParts.h"

#include <map>

// Times are milliseconds; integer radii and speeds are thousandths of a unit.

namespace arena {

class ArthurHero;

class ArthurSkill1Data : public ScriptableBaseSpellData {
public:
    float moveSpeedAimReducePercent = -50;
    std::string bulletProjectileID;
    int bulletSpeed = 15000;
    int bulletLifeTime = 1000;
    glm::vec3 bulletPositionOffset{0};
    std::string bulletMuzzleVfxId; // nothing reads it
    std::string bulletHitVfxId;
    int shootProjectileFrame = 250; // after the release
    int shootProjectileTime = 400;
    float miniumDamageBonusPercent = 50;
    float maximumDamageBonusPercent = 250;
    float damageLimitChannelDuration = 3000; // aiming for so long earns the full bonus
    float firstTargetDamagePercent = 100;
    float secondTargetDamagePercent = 70;
    float restTargetDamagePercent = 30;
    int hitSkillReduceCooldown = 5000;
    int killSkill3ReduceCooldown = 10000;
    REFLECT_DERIVED(ArthurSkill1Data, ScriptableBaseSpellData, moveSpeedAimReducePercent, bulletProjectileID,
                    bulletSpeed, bulletLifeTime, bulletPositionOffset, bulletMuzzleVfxId, bulletHitVfxId,
                    shootProjectileFrame, shootProjectileTime, miniumDamageBonusPercent, maximumDamageBonusPercent,
                    damageLimitChannelDuration, firstTargetDamagePercent, secondTargetDamagePercent,
                    restTargetDamagePercent, hitSkillReduceCooldown, killSkill3ReduceCooldown)

    void Check(RecordCheck& check) const override;
};

struct ArthurSkill1State {
    enum : int { ExecuteShoot = 301 };
};

/// A shot through everybody in line, which grows while it is aimed. The first `Aim` starts the cast and `Execute`
/// releases it; at the end of its channel it fires by itself. Its owner is an `ArthurHero`.
class ArthurSkill1 : public CancellableSkill<> {
public:
    REFLECT(ArthurSkill1)

    bool CanCast() const override;
    void Aim(const glm::vec3& aimDirection) override;
    void Execute(const glm::vec3& direction, ArenaEntity* target) override;
    void ChangeState(int nextState) override;
    void Refresh(float delta) override;
    void Cancel() override;

protected:
    void DoSetSpellOwner(engine::Ref<ArenaCharacter> character) override;
    void FinishCast() override;
    void ChannelingUpdate(float delta) override;
    void FinishChannel() override;
    void ChangeToCooldown() override;
    void ChangeToIdling() override;

private:
    const ArthurSkill1Data& Data() const { return DataAs<ArthurSkill1Data>(); }
    CharacterStatModifier SlowMovementModifier() const;
    void ChangeToExecuteShoot();
    void ExecuteShotRefresh(float delta);
    void LaunchProjectile();
    /// With or without a shot.
    void LowerWeapon();
    void ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile);
    void OnProjectileDie(ArenaProjectile& projectile) { projectileHits.erase(&projectile); }
    float GetDamageScale(const ArenaProjectile& projectile) const;
    void CutCooldowns(bool hasKilled);

    engine::Ref<ArthurHero> arthurHero;
    bool isAiming = false; // and slowed by it
    bool isStopAiming = false;
    int countedChannelTime = 0;
    float executeShootTime = 0;
    bool executeShootTriggered = false;
    float triggerDamage = 0;
    std::map<const ArenaProjectile*, int> projectileHits; // how many each shot in flight has hurt
    bool wasHitTarget = false;
    bool wasKillTarget = false;
};

class ArthurSkill2Data : public ScriptableBaseSpellData {
public:
    std::string trapProjectileId;
    std::string trapBlowVfxId;
    int sightRadius = 6000; // how far the trap sees into bushes
    int aoeRadius = 3000;
    std::string trapStunBuffId;
    REFLECT_DERIVED(ArthurSkill2Data, ScriptableBaseSpellData, trapProjectileId, trapBlowVfxId, sightRadius, aoeRadius,
                    trapStunBuffId)

    void Check(RecordCheck& check) const override;
};

/// Drops a trap that stuns all around when an enemy steps on it. Traps last until then, or until their owner dies.
class ArthurSkill2 : public HeroActiveSpell {
public:
    REFLECT(ArthurSkill2)

    void SetSpellOwner(ArenaCharacter* character) override;
    bool ValidateTarget(ArenaEntity* entity) const override;

protected:
    void TriggerCast() override;

private:
    const ArthurSkill2Data& Data() const { return DataAs<ArthurSkill2Data>(); }
    void PlanTrap(const glm::vec3& position);
    void OnTrapTouched(ArenaEntity& entity, ArenaProjectile& trap);
    void ReleaseAllTraps();

    std::vector<engine::Ref<ArenaProjectile>> traps;
};

class ArthurSkill3Data : public ScriptableBaseSpellData {
public:
    int relocateDuration = 0;     // after the blink
    int relocateTriggerFrame = 0; // the moment within it at which the protection ends
    std::string finishCastVfxId;
    REFLECT_DERIVED(ArthurSkill3Data, ScriptableBaseSpellData, relocateDuration, relocateTriggerFrame, finishCastVfxId)

    void Check(RecordCheck& check) const override;
};

struct ArthurSkill3State {
    enum : int { Relocate = 301 };
};

/// A blink at the end of the cast. Nothing can touch its owner from the cast's trigger until shortly after the blink,
/// and a stun doesn't stop it.
class ArthurSkill3 : public HeroActiveSpell {
public:
    REFLECT(ArthurSkill3)

    void ChangeState(int nextState) override;
    void Refresh(float delta) override;
    void Cancel() override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) override;
    void ChangeToCasting() override;
    void TriggerCast() override;
    void FinishCast() override { ChangeState(ArthurSkill3State::Relocate); }

private:
    const ArthurSkill3Data& Data() const { return DataAs<ArthurSkill3Data>(); }
    void ChangeToRelocate();
    void RelocateUpdate(float delta);

    glm::vec3 teleportDestination{0};
    int currentRelocateTime = 0;
    bool isRelocateTriggered = false;
};

} // namespace arena
