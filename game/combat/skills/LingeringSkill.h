#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

struct CharacterDieParameters;

/// Base of skills whose projectile lingers and hits again and again. The last one launched goes with its owner's death.
class LingeringSkill : public Skill {
public:
    void Active() override;
    void Disable() override;

protected:
    /// The usual hit, unless an earlier call lies less than `restMs` back. A refused hit starts the rest too.
    void HitAndRest(AttackableUnit& unit, SpellProjectile& projectile);
    void RemoveLastProjectile();

    int restMs = 0;

private:
    void OnDie(const CharacterDieParameters* death);

    bool isResting = false;
};

} // namespace game
