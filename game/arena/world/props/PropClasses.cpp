#include "engine/assets/Classes.h"
#include "game/arena/world/props/GrassBushProp.h"

namespace arena {

void AddPropClasses(engine::Classes& classes) {
    classes.Add<GrassBushProp>();
}

} // namespace arena
