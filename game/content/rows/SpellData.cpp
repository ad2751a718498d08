#include "game/content/rows/SpellData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/Scripts.h"

#include <stdexcept>

namespace game {
namespace {

bool HasAreaSize(const SpellData& spell) {
    switch (spell.AoeType) {
    case SpellAoeType::None: return false;
    case SpellAoeType::AoeCircle: return spell.AoeCircleRadius > 0;
    case SpellAoeType::AoeCone: return spell.AoeCircleRadius > 0 && spell.AoeConeAngle > 0;
    case SpellAoeType::AoeRect: return spell.AoeRectSizes.x > 0 && spell.AoeRectSizes.z > 0;
    }
    return false;
}

/// Their assets stand in no table, so they are checked with the spells that use them.
void CheckBuffs(std::string_view field, const std::vector<int>& buffs, RowReport& report) {
    for (int buff : buffs) report.NeedsRow(field, buff, "SpellBuffAddDatas");
}

/// Normal attacks also grant what power-ups add to them.
bool MayGrantBuffs(const SpellData& spell) {
    using enum ApplyEffectType;
    const ApplyEffectType moments = spell.ApplyEffectType;
    return spell.SpellSlotType == SpellSlotType::NormalAttackSlot ||
           (Has(moments, OnCast | OnAOE | OnDashing) && !spell.CastBuffIds.empty()) ||
           (Has(moments, OnChannel | OnAOE) && !spell.ChannelBuffIds.empty()) ||
           (Has(moments, OnAOE | OnProjectileHit | OnProjectileReached) && !spell.HitBuffIds.empty());
}

/// Lists of buffs that the spell never reads.
void CheckUnreadBuffs(const SpellData& spell, RowReport& report) {
    using enum SpellAOEApplyType;
    const bool actsAtCast = Has(spell.AOEApplyType, OnStartCast | WhileDashing | OnStopDashing) ||
                            Has(spell.ApplyEffectType, ApplyEffectType::OnCast);
    if (!spell.HitBuffIds.empty() && !spell.HasSpellProjectile()) {
        report.Mistake("HitBuffIds is for projectiles; a swing grants its CastBuffIds");
    }
    if (!spell.CastBuffIds.empty() && !actsAtCast) report.Mistake("CastBuffIds is never granted: its cast hits nobody");
    if (!spell.ChannelBuffIds.empty() && !spell.HasChannelPhase()) {
        report.Mistake("ChannelBuffIds is never granted, because it has no ChannelDuration");
    }
}

/// Warnings are only placed for these.
bool CanWarn(CastingType casting) {
    using enum CastingType;
    return casting == SelfDirection || casting == (AOE | Location | Self) || casting == (AOE | SelfDirection) ||
           casting == (AOE | Target) || casting == (AOE | Location);
}

void CheckWithScript(const SpellData& spell, RowReport& report) {
    const ScriptInfo* script = scriptCatalog->Find(ScriptKind::Spell, spell.OverrideLogicScript);
    if (!script || !script->checkRow) return;
    try {
        script->checkRow(spell);
    } catch (const std::invalid_argument& refusal) {
        report.Mistake(spell.OverrideLogicScript + " refuses it: " + refusal.what());
    }
}

} // namespace

void SpellData::Check(RowReport& report) const {
    if (HitStackData) CheckBuffs("HitStackData.BuffIds", HitStackData->BuffIds, report);
    if (HitEffectData) CheckBuffs("HitEffectData.BuffIds", HitEffectData->BuffIds, report);
    if (Has(ActionFlags, SpellActionFlag::Custom)) report.Mistake("ActionFlags has Custom, but no such action exists");
    if (Has(ActionFlags, SpellActionFlag::Heal)) report.Mistake("ActionFlags has Heal, but spells heal by their buffs");
    if (AnimationCastPoint > AnimationCastCancelPoint) {
        report.Mistake("AnimationCastPoint lies behind AnimationCastCancelPoint, so it never takes effect");
    }

    if (!RangeIndicatorConfig.empty() && !CanWarn(CastingTypeFlags)) {
        report.Mistake("its CastingTypeFlags let no warning appear (see SpellData.cpp)");
    }
    const bool merelyAlternatesSwings = OverrideLogicScript == "WeaponKnifeSpell";
    if (OverrideLogicScript.empty() || merelyAlternatesSwings) CheckUnreadBuffs(*this, report);
    if (!OverrideLogicScript.empty()) return CheckWithScript(*this, report); // which may use the fields in its own way
    bool hasDamage = SpellPhysicDamageBonus != 0 || SpellBasePhysicDamageMultiply != 0;
    if (Has(ActionFlags, SpellActionFlag::Damage) && !hasDamage) report.Mistake("ActionFlags has Damage, which is 0");
    if (Has(ActionFlags, SpellActionFlag::Buff) && !MayGrantBuffs(*this)) {
        report.Mistake("ActionFlags has Buff, but there are none for the moments in ApplyEffectType");
    }
    if (ActionFlags != SpellActionFlag{} && game::ApplyEffectType{} == ApplyEffectType) {
        report.Mistake("ActionFlags does nothing without a moment in ApplyEffectType");
    }
    if (AOEApplyType != SpellAOEApplyType::None && !HasAreaSize(*this)) report.Mistake("its area has no size");
    if (Has(AOEApplyType, SpellAOEApplyType::WhileDashing) && MaxDashHitCount == 0) {
        report.Mistake("MaxDashHitCount is 0, so its dash hits nobody (-1 is no limit)");
    }
}

} // namespace game
