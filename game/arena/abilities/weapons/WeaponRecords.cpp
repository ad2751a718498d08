/*
 * Tests weapon records for numbers, ids and spell templates that don't fit, and hands each finding
 * to the given `RecordCheck`. Every `Check` first calls that of its base class, so a record goes
 * from the general rules through those of its melee or range family to its own. The two family
 * checks also see to it that a spell with needs of its own is paired with the record class that
 * holds them.
 */
#include "game/arena/abilities/weapons/WeaponRecords.h"

#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/abilities/weapons/NftGunAttacks.h"
#include "game/arena/abilities/weapons/NftMeleeAttacks.h"

namespace arena {
namespace {

// Both casts must succeed or both must fail. A `NftUziAttackSpell` with a plain
// `ScriptableRangeAttackSpell` compares false with true and is reported; two plain ones compare
// true with true and pass. A null `spell` counts as not being a `Spell`.
template <class Spell, class Record>
void CheckPair(RecordCheck& check, const AArenaSpell* spell, const ScriptableBaseSpellData& record) {
    check.Require(!dynamic_cast<const Spell*>(spell) == !dynamic_cast<const Record*>(&record),
                  "its template needs a record of another class");
}

void CheckStack(RecordCheck& check, int maxStacks) {
    check.Require(maxStacks > 0, "maxStacks must be above 0");
}

} // namespace

void ScriptableMeleeAttackSpell::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    const auto* spell = check.Template<MeleeAttackSpell>(templates::spell, spellControllerName);
    // `*this` keeps its real class even when a derived `Check` made the call, so the casts see the
    // whole record. A frozen needle or NFT needle record is also a `ScriptableLyMeleeAttackSpell`,
    // so its template must satisfy this pair as well as its own.
    CheckPair<LyAttackSpell, ScriptableLyMeleeAttackSpell>(check, spell, *this);
    CheckPair<FrozenNeedleAttackSpell, ScriptableFrozenNeedleAttackSpell>(check, spell, *this);
    CheckPair<PoisonDaggerAttackSpell, ScriptablePoisonDaggerAttackSpellData>(check, spell, *this);
    CheckPair<StaggerStrikeAttackSpell, ScriptableStaggerStrikeAttackSpellData>(check, spell, *this);
    CheckPair<NftBatonAttackSpell, ScriptableNftBatonAttackSpell>(check, spell, *this);
    CheckPair<NftDaggerAttackSpell, ScriptableNftDaggerAttackSpell>(check, spell, *this);
    CheckPair<NftNeedleAttackSpell, ScriptableNftNeedleAttackSpell>(check, spell, *this);
    // Both default to 0, so a record that leaves either out is reported.
    check.Require(aoeRadius > 0 && aoeAngle > 0, "aoeRadius and aoeAngle must be above 0");
    check.OptionalRecord(records::vfx, hitVfxId);
}

void ScriptableLyMeleeAttackSpell::Check(RecordCheck& check) const {
    ScriptableMeleeAttackSpell::Check(check);
    CheckProjectile<BaseWeaponBullet>(check, slashProjectileId);
}

void ScriptableFrozenNeedleAttackSpell::Check(RecordCheck& check) const {
    ScriptableLyMeleeAttackSpell::Check(check);
    check.Record(records::buff, slowEffectBuffId);
}

void ScriptablePoisonDaggerAttackSpellData::Check(RecordCheck& check) const {
    ScriptableMeleeAttackSpell::Check(check);
    check.Record(records::buff, poisonEffectBuffId);
}

void ScriptableStaggerStrikeAttackSpellData::Check(RecordCheck& check) const {
    ScriptableMeleeAttackSpell::Check(check);
    check.Record(records::buff, slowEffectBuffId);
}

void ScriptableRangeAttackSpell::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    const auto* spell = check.Template<RangeAttackSpell>(templates::spell, spellControllerName);
    CheckPair<NftPistolAttackSpell, ScriptableNftPistolAttackSpell>(check, spell, *this);
    CheckPair<NftUziAttackSpell, ScriptableNftUziAttackSpell>(check, spell, *this);
    // A batch of 0 bullets would leave an empty magazine empty. Of the three, only
    // `bulletPerReload` has a default that passes.
    check.Require(maxBulletCount > 0 && bulletPerReload > 0 && bulletPerLaunch > 0,
                  "maxBulletCount, bulletPerReload and bulletPerLaunch must be above 0");
    CheckProjectile<BaseWeaponBullet>(check, bulletID);
    check.OptionalRecord(records::sfx, shootSfxId);
    for (const auto& [key, value] : additionalData) {
        // Other keys are passed over here. A record may lack these two, but a value given under
        // either is looked up as an effect.
        if (key == GunAttackSpell::HIT_VFX_ID_KEY || key == GunAttackSpell::MUZZLE_VFX_ID_KEY)
            check.Record(records::vfx, value);
    }
}

void ScriptableNftNeedleAttackSpell::Check(RecordCheck& check) const {
    ScriptableLyMeleeAttackSpell::Check(check);
    CheckStack(check, maxStacks);
}

void ScriptableNftBatonAttackSpell::Check(RecordCheck& check) const {
    ScriptableMeleeAttackSpell::Check(check);
    CheckStack(check, maxStacks);
    check.Record(records::buff, knockBackBuffId);
}

void ScriptableNftDaggerAttackSpell::Check(RecordCheck& check) const {
    ScriptableMeleeAttackSpell::Check(check);
    CheckStack(check, maxStacks);
}

void ScriptableNftPistolAttackSpell::Check(RecordCheck& check) const {
    ScriptableRangeAttackSpell::Check(check);
    CheckStack(check, maxStacks);
    // The base has tested `bulletID` already; these two fly in addition to it and must be weapon
    // bullets as well.
    CheckProjectile<BaseWeaponBullet>(check, specialProjectileId);
    CheckProjectile<BaseWeaponBullet>(check, laserProjectileId);
    check.Record(records::buff, laseBuffId);
}

void ScriptableNftUziAttackSpell::Check(RecordCheck& check) const {
    ScriptableRangeAttackSpell::Check(check);
    CheckStack(check, maxStacks);
    CheckProjectile<BaseWeaponBullet>(check, specialHitProjectileId);
    check.OptionalRecord(records::vfx, specialHitVfxId);
    check.OptionalRecord(records::vfx, aoeVfxId);
    check.Record(records::buff, knockBackBuffId);
}

} // namespace arena
