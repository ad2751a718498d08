#include "engine/assets/Classes.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/skills/firefox/FirefoxSkills.h"
#include "game/combat/skills/minotaur/PulseSkills.h"

namespace game {

void AddSkillClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    SpellCreator::Add<FireFoxDash>();
    SpellCreator::Add<FirefoxSkill2>();
    SpellCreator::Add<FirefoxSkill2_New>();
    SpellCreator::Add<MinotaurP3Skill2>();
    SpellCreator::Add<ClimbcoilSkill1>();
}

} // namespace game
