#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// A skill whose effects, sounds and areas lie where its caster stands, whatever it was aimed at.
class SelfCentredSkill : public Skill {
public:
    glm::vec3 GetCastPosition(const CastInfo& cast) const override;
};

} // namespace game
