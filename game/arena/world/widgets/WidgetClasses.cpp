/*
 * Adds this folder's four components, the hero renderer and the three match widgets, to the
 * registry it is given.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/widgets/Character3DRenderer.h"
#include "game/arena/world/widgets/MatchWidgets.h"

namespace arena {

void AddWidgetClasses(engine::Classes& classes) {
    classes.Add<Character3DRenderer>();
    classes.Add<FpsDisplayController>();
    classes.Add<InspectorModePanel>();
    classes.Add<SpectatorCountComponent>();
}

} // namespace arena
