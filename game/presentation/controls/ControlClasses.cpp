#include "engine/assets/Classes.h"
#include "game/presentation/controls/SpellGauges.h"

namespace game {

void AddControlClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<ModifiedJoystick>();
    classes.Add<SpellJoyStick>();
    classes.Add<SpellJoyStickCharge>();
    classes.Add<SpellJoyStickNft>();
}

} // namespace game
