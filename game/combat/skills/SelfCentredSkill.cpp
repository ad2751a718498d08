#include "game/combat/skills/SelfCentredSkill.h"

#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

glm::vec3 SelfCentredSkill::GetCastPosition(const CastInfo& cast) const {
    return cast.From ? cast.From->Position() : cast.TargetPosition;
}

} // namespace game
