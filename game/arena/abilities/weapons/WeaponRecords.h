/*
 * Holds the numbers and ids that tune normal attacks, split into a melee branch and a magazine
 * branch, with derived classes for weapons that need more. Each class names its base and its own
 * fields to `REFLECT_DERIVED`, so a new field belongs in that list too. A spell reads its record
 * as the class it expects, as `RangeData()` does, and `Check` reports a template that is paired
 * with the wrong class. Several defaults of 0 fail `Check` on purpose-bound fields such as
 * `aoeRadius`, so those must be set in the data.
 */
#pragma once
#include "engine/data/Vectors.h"
#include "game/arena/entities/content/SpellRecords.h"

// The records of normal attacks. Times are milliseconds; integer radii and speeds are thousandths of a unit.

namespace arena {

class ScriptableMeleeAttackSpell : public ScriptableBaseSpellData {
public:
    // With two entries a weapon has three animations to go through; when empty, `castAnimation` is
    // the only one.
    std::vector<std::string> additionalCastAnimations; // take turns with `castAnimation`
    // 1500 means 1.5 units.
    int aoeRadius = 0;
    // 90 reaches 45 degrees to either side of the middle.
    int aoeAngle = 0; // degrees, the cone's full opening
    std::string hitVfxId;
    REFLECT_DERIVED(ScriptableMeleeAttackSpell, ScriptableBaseSpellData, additionalCastAnimations, aoeRadius, aoeAngle,
                    hitVfxId)

    void Check(RecordCheck& check) const override;
};

// Adds a projectile to the swing. The needle records build on this class, so a change here reaches
// them too.
class ScriptableLyMeleeAttackSpell : public ScriptableMeleeAttackSpell {
public:
    std::string slashProjectileId;
    int slashSpeed = 0;
    int slashLifeTime = 0;
    // A float vector, so the rule of thousandths for integers does not apply to it.
    glm::vec3 slashPositionOffset{0};
    REFLECT_DERIVED(ScriptableLyMeleeAttackSpell, ScriptableMeleeAttackSpell, slashProjectileId, slashSpeed,
                    slashLifeTime, slashPositionOffset)

    void Check(RecordCheck& check) const override;
};

class ScriptableFrozenNeedleAttackSpell : public ScriptableLyMeleeAttackSpell {
public:
    std::string slowEffectBuffId;
    // Ten seconds unless the record says otherwise.
    int effectCooldown = 10000;
    REFLECT_DERIVED(ScriptableFrozenNeedleAttackSpell, ScriptableLyMeleeAttackSpell, slowEffectBuffId, effectCooldown)

    void Check(RecordCheck& check) const override;
};

// Derives from the plain melee record, so it has no slash projectile to fill in.
class ScriptablePoisonDaggerAttackSpellData : public ScriptableMeleeAttackSpell {
public:
    std::string poisonEffectBuffId;
    int effectCooldown = 10000;
    REFLECT_DERIVED(ScriptablePoisonDaggerAttackSpellData, ScriptableMeleeAttackSpell, poisonEffectBuffId,
                    effectCooldown)

    void Check(RecordCheck& check) const override;
};

class ScriptableStaggerStrikeAttackSpellData : public ScriptableMeleeAttackSpell {
public:
    // With 3, the fourth swing is the one that may slow.
    int numberOfHit = 0; // plain swings before the one that may slow
    // 25 means one time in four, not 0.25.
    float chance = 0;    // percent
    std::string slowEffectBuffId;
    REFLECT_DERIVED(ScriptableStaggerStrikeAttackSpellData, ScriptableMeleeAttackSpell, numberOfHit, chance,
                    slowEffectBuffId)

    void Check(RecordCheck& check) const override;
};

class ScriptableRangeAttackSpell : public ScriptableBaseSpellData {
public:
    // Has to be set, since `Check` demands more than 0.
    int maxBulletCount = 0;
    int reloadTime = 0; // of one batch
    // With a maximum of 6 and batches of 2, an empty magazine takes three batches to fill, each
    // with its own `reloadTime`.
    int bulletPerReload = 1;
    // Counted apart from `bulletPerLaunch`: a cost of 1 with 5 bullets per launch sends out five
    // bullets for one from the magazine.
    int bulletCost = 0; // of one shot
    std::string bulletID;
    int bulletStartSpeed = 0;
    int bulletStartLifeTime = 0;
    int bulletPerLaunch = 0;
    int delayPerBullet = 0;
    // 30 opens the fan 15 degrees to either side.
    float recoil = 0; // degrees, the fan's full opening
    bool useRandomRecoil = false;
    glm::vec3 bulletPositionOffset{0};
    std::string shootSfxId;
    REFLECT_DERIVED(ScriptableRangeAttackSpell, ScriptableBaseSpellData, maxBulletCount, reloadTime, bulletPerReload,
                    bulletCost, bulletID, bulletStartSpeed, bulletStartLifeTime, bulletPerLaunch, delayPerBullet,
                    recoil, useRandomRecoil, bulletPositionOffset, shootSfxId)

    void Check(RecordCheck& check) const override;
};

// The blockchain weapons, whose hits build a stack that lapses after `stackResetDuration` without one.

class ScriptableNftNeedleAttackSpell : public ScriptableLyMeleeAttackSpell {
public:
    // Five seconds; a hit within that time keeps the stack alive.
    int stackResetDuration = 5000;
    // `Check` demands more than 0, here and in the other stacking records.
    int maxStacks = 5;
    float attackPercentPerStack = 10;
    REFLECT_DERIVED(ScriptableNftNeedleAttackSpell, ScriptableLyMeleeAttackSpell, stackResetDuration, maxStacks,
                    attackPercentPerStack)

    void Check(RecordCheck& check) const override;
};

class ScriptableNftBatonAttackSpell : public ScriptableMeleeAttackSpell {
public:
    int stackResetDuration = 5000;
    int maxStacks = 5;
    float defPerStack = 15;
    // 10 is a tenth of the maximum.
    float healPercent = 10; // of the maximum
    std::string specialHitAnimation;
    std::string knockBackBuffId;
    REFLECT_DERIVED(ScriptableNftBatonAttackSpell, ScriptableMeleeAttackSpell, stackResetDuration, maxStacks,
                    defPerStack, healPercent, specialHitAnimation, knockBackBuffId)

    void Check(RecordCheck& check) const override;
};

class ScriptableNftDaggerAttackSpell : public ScriptableMeleeAttackSpell {
public:
    std::string specialHitAnimation;
    int stackResetDuration = 5000;
    int maxStacks = 5;
    float critRatePerStack = 0.05f;
    float critDamageScalePerStack = 0.25f;
    REFLECT_DERIVED(ScriptableNftDaggerAttackSpell, ScriptableMeleeAttackSpell, specialHitAnimation, stackResetDuration,
                    maxStacks, critRatePerStack, critDamageScalePerStack)

    void Check(RecordCheck& check) const override;
};

// Has two projectiles beside the inherited `bulletID`, each with a lifetime of its own; `Check`
// requires all three to be weapon bullets.
class ScriptableNftPistolAttackSpell : public ScriptableRangeAttackSpell {
public:
    int stackResetDuration = 5000;
    int maxStacks = 5;
    float moveSpeedPerStack = 0.2f;
    std::string specialHitAnimation;
    std::string specialProjectileId;
    // Half a second, against two seconds for the laser.
    int specialProjectileLifetime = 500;
    std::string laserProjectileId;
    int laserProjectileLifetime = 2000;
    std::string laseBuffId;
    REFLECT_DERIVED(ScriptableNftPistolAttackSpell, ScriptableRangeAttackSpell, stackResetDuration, maxStacks,
                    moveSpeedPerStack, specialHitAnimation, specialProjectileId, specialProjectileLifetime,
                    laserProjectileId, laserProjectileLifetime, laseBuffId)

    void Check(RecordCheck& check) const override;
};

class ScriptableNftUziAttackSpell : public ScriptableRangeAttackSpell {
public:
    int stackResetDuration = 5000;
    int maxStacks = 8;
    float attackSpeedPerStack = 0.2f;
    std::string specialHitProjectileId;
    std::string specialHitAnimation;
    std::string specialHitVfxId; // nothing reads it
    std::string aoeVfxId;
    // 2 units.
    int aoeRadius = 2000;
    // 200 deals twice the attack's damage.
    float aoeDamagePercent = 200; // of the attack's damage
    std::string knockBackBuffId;
    REFLECT_DERIVED(ScriptableNftUziAttackSpell, ScriptableRangeAttackSpell, stackResetDuration, maxStacks,
                    attackSpeedPerStack, specialHitProjectileId, specialHitAnimation, specialHitVfxId, aoeVfxId,
                    aoeRadius, aoeDamagePercent, knockBackBuffId)

    void Check(RecordCheck& check) const override;
};

} // namespace arena
