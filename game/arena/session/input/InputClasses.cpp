/*
 * Enters the two input sources and the movement stick into the engine's class registry.
 */
#include "engine/assets/Classes.h"
#include "game/arena/session/input/InputFilters.h"

namespace arena {

void AddInputClasses(engine::Classes& classes) {
    classes.Add<LocalKeyboardInputFilter>();
    classes.Add<LocalUIVirtualInputFilter>();
    classes.Add<MovementUIJoystick>();
}

} // namespace arena
