#include "game/combat/scripts/effects/LySkill3SpellScript.h"

#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"

namespace game {

LySkill3SpellScript::LySkill3SpellScript(game::Spell& spell, int projectileId)
    : projectileData(ContentManager::Instance()->GetProjectileData(projectileId)) {
    Spell = &spell;
}

void LySkill3SpellScript::SetNormalSpell(game::Spell& spell) {
    normalSpellAttack = &spell;
}

void LySkill3SpellScript::OnSpellCast() {
    game::Spell* host = normalSpellAttack.Get();
    if (!projectileData || !host || !host->Owner || !host->LatestCast()) return;
    host->LatestCast()->Damage = host->GetSpellTotalDamage();
    engine::Start(host->CreateProjectileAsync(*projectileData, SpellProjectileFlyType::OnDirection,
                                              host->Owner->Position(), host->LatestCast(), 0));
}

} // namespace game
