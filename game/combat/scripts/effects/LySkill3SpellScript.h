#pragma once
#include "game/combat/core/spells/ISpellScript.h"

namespace game {

struct ProjectileData;

/// Every cast of the host spell also launches one projectile of another row straight ahead. `Spell` is the skill that
/// owns the script.
class LySkill3SpellScript : public ISpellScript {
public:
    /// Launches nothing when there is no such row.
    LySkill3SpellScript(game::Spell& spell, int projectileId);

    /// Names the host. Call it before attaching the script to that spell.
    void SetNormalSpell(game::Spell& spell);
    void OnSpellCast() override;

private:
    engine::Ref<game::Spell> normalSpellAttack;
    const ProjectileData* projectileData;
};

} // namespace game
