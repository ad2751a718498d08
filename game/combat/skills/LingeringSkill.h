#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

struct CharacterDieParameters;

/// Base of skills whose projectile lingers and hits again and again. The last one launched goes with its owner's death.
class LingeringSkill : public Skill {
protected:
    void RemoveLastProjectile();

private:
    void AddListeners() override;
    void OnDie(const CharacterDieParameters* death);
};

} // namespace game
