/*
 * Registers the spell controls, plain ones and those made for single heroes. `SelfBuffSpellButton`
 * and `JackSkillControl` aren't added themselves; they take part through the controls derived from
 * them.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/controls/HeroControls.h"

namespace arena {

void AddSpellControlClasses(engine::Classes& classes) {
    classes.Add<ArthurSkill1Joystick>();
    classes.Add<BuckSkill1Button>();
    classes.Add<BufenoSkill2Button>();
    classes.Add<FoxSkill2Button>();
    classes.Add<JackSkill1Button>();
    classes.Add<JackSkill2Joystick>();
    classes.Add<LySkill2Button>();
    classes.Add<LySkill3Button>();
    classes.Add<NftNormalAttackUIJoystick>();
    classes.Add<NormalAttackUIJoystick>();
    classes.Add<SpellUIButton>();
    classes.Add<SpellUIJoystick>();
}

} // namespace arena
