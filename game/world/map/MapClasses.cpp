#include "engine/assets/Classes.h"
#include "game/world/map/PropsTileManager.h"

namespace game {

void AddMapClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<PropsTileManager>();
}

} // namespace game
