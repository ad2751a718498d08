/*
 * Checks the passives' records, so that bad numbers or missing references are reported there and
 * not met in a fight. Each `Check` goes through `CheckPassive` with its own passive class and the
 * length of its list by level, then adds what that passive needs besides.
 */
#include "game/arena/abilities/passives/PassiveRecords.h"

#include "game/arena/abilities/passives/HeroPassives.h"
#include "game/arena/entities/content/RecordCheck.h"

namespace arena {
namespace {

template <class Passive>
void CheckPassive(RecordCheck& check, const BaseNftHeroPassiveData& record, std::size_t levels) {
    // The qualified name calls the base version directly. A plain virtual call would come back to
    // the derived `Check` and never end.
    record.BaseNftHeroPassiveData::Check(check);
    check.Template<Passive>(templates::spell, record.spellControllerName);
    // Levels run from 0 to 4, so a list of four fails and one of five passes. `OfLevel` would hide
    // a short list by repeating its last entry.
    check.Require(levels > HeroPassiveSpell::highestLevel, "it needs a value for each of the five levels");
}

// `StepsLost` divides by this value.
void CheckStep(RecordCheck& check, float hpPercentStep) {
    check.Require(hpPercentStep > 0, "hpPercentStep must be above 0");
}

} // namespace

void NftPassiveBattleFrenzyData::Check(RecordCheck& check) const {
    CheckPassive<BattleFrenzy>(check, *this, attackPercentBonuses.size());
    CheckStep(check, hpPercentStep);
}

void NftPassiveBerserkerData::Check(RecordCheck& check) const {
    CheckPassive<Berserker>(check, *this, attackDamage.size());
}

void NftPassiveBurningStrikeData::Check(RecordCheck& check) const {
    CheckPassive<BurningStrike>(check, *this, effectDurations.size());
    // The passive hands this id on with its buff event, so it has to name a buff record.
    check.Record(records::buff, burnBuffId);
}

void NftPassiveDeadlyPrecisionData::Check(RecordCheck& check) const {
    CheckPassive<DeadlyPrecision>(check, *this, critRateBonuses.size());
    CheckStep(check, hpPercentStep);
}

void NftPassiveEscapeArtistData::Check(RecordCheck& check) const {
    CheckPassive<EscapeArtist>(check, *this, speedPercentBonuses.size());
}

void NftPassiveFinalFocusData::Check(RecordCheck& check) const {
    CheckPassive<FinalFocus>(check, *this, critRateBonuses.size());
}

void NftPassiveHealingFactorData::Check(RecordCheck& check) const {
    CheckPassive<HealingFactor>(check, *this, times.size());
}

void NftPassiveHeavyBlowData::Check(RecordCheck& check) const {
    CheckPassive<HeavyBlow>(check, *this, effectDurations.size());
    check.Record(records::buff, stunBuffId);
}

void NftPassiveLifeStealerData::Check(RecordCheck& check) const {
    CheckPassive<LifeStealer>(check, *this, lifeSteals.size());
}

void NftPassiveRagingSpiritData::Check(RecordCheck& check) const {
    CheckPassive<RagingSpirit>(check, *this, critDamageRateBonuses.size());
    CheckStep(check, hpPercentStep);
}

void NftPassiveSnapFreezeData::Check(RecordCheck& check) const {
    CheckPassive<SnapFreeze>(check, *this, effectDurations.size());
    check.Record(records::buff, freezeBuffId);
}

void NftPassiveToxicTouchData::Check(RecordCheck& check) const {
    CheckPassive<ToxicTouch>(check, *this, effectDurations.size());
    check.Record(records::buff, toxicBuffId);
}

} // namespace arena
