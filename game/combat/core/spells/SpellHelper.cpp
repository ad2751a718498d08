/*
 * Decides whom a spell may affect, changes copies of spell rows and undoes spreadsheet quoting,
 * all without state. The target test turns the target's side and kind into two sets of flags. The
 * filter must share a flag with both sets and also pass the narrower tests for dead, neutral and
 * monster targets.
 */
#include "game/combat/core/spells/SpellHelper.h"

#include "engine/data/Letters.h"
#include "game/combat/core/spells/SpellOverrideData.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/SpellData.h"

namespace game {
namespace {

using enum TargetFilter;

/// What a filter needs for a target of that side; any of the flags is enough.
TargetFilter NeededForTeam(TeamId attacker, TeamId target) {
    return attacker == target ? AffectSelfOnly | AffectTeammate : OppositeTeam | Monster;
}

TargetFilter NeededForType(CharacterType type) {
    switch (type) {
    case CharacterType::NormalMonster: return AffectNormalMonster;
    case CharacterType::EliteMonster:
    case CharacterType::BossMonster: return AffectEliteMonster;
    case CharacterType::Champion: return AffectSelfOnly | AffectTeammate | OppositeTeam;
    case CharacterType::Undefined: break;
    }
    // All bits are set, so a character of undefined type passes with whatever flag the filter has.
    return static_cast<TargetFilter>(~0);
}

template <class T>
void Replace(T& value, const std::optional<T>& change) {
    // Tests for presence, not for value: a change to 0 still overwrites.
    if (change) value = *change;
}

} // namespace

bool SpellHelper::IsValidTarget(const AttackableUnit* attacker, const AttackableUnit* target, TargetFilter filter) {
    if (!attacker || !target) return false;
    if (target->IsDead() && !Has(filter, AffectDead)) return false;
    // The team test below is content with either same-team flag, so without this line a filter for
    // the caster alone would also let teammates through.
    if (filter == AffectSelfOnly && target != attacker) return false;
    if (!Has(filter, NeededForTeam(attacker->Team(), target->Team()))) return false;
    if (target->Team() == TeamId::Neutral && !Has(filter, AffectNeutral)) return false;
    // OppositeTeam is enough for the team test, but not for this side. A hero's filter of
    // OppositeTeam alone stops here at a normal monster; Monster with AffectNormalMonster gets
    // through to the end.
    if (target->Team() == TeamId::TeamMonster && !Has(filter, Monster)) return false;
    return Has(filter, NeededForType(target->CharData().CharacterType));
}

bool SpellHelper::CanBeFinishedOff(const AttackableUnit& target) {
    const CharacterType type = target.CharData().CharacterType;
    return type != CharacterType::Champion && type != CharacterType::BossMonster;
}

void SpellHelper::ApplySpellOverrideData(SpellData& spell, const SpellOverrideData& changes) {
    Replace(spell.SpellPhysicDamageBonus, changes.SpellPhysicDamageBonus);
    Replace(spell.MaxAmmoCount, changes.MaxAmmoCount);
    Replace(spell.Cooldown, changes.Cooldown);
    Replace(spell.ReloadTimePerAmmo, changes.ReloadTimePerAmmo);
    Replace(spell.AmmoPerReload, changes.AmmoPerReload);
    Replace(spell.ReloadVfxIDs, changes.ReloadVfxIDs);
    Replace(spell.ReloadSfxID, changes.ReloadSfxID);
}

std::string SpellHelper::GetOriginJsonText(std::string text) {
    // For example, "{""a"":1}" becomes "{"a":1}" here, then {"a":1}" and at last {"a":1}.
    text = engine::ReplaceAll(std::move(text), R"("")", R"(")");
    text = engine::ReplaceAll(std::move(text), R"("{)", "{");
    return engine::ReplaceAll(std::move(text), R"(}")", "}");
}

} // namespace game
