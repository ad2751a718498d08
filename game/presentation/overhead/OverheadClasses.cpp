#include "engine/assets/Classes.h"
#include "game/presentation/overhead/CharacterHeadUI.h"

namespace game {

void AddOverheadClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<CharacterHeadUI>();
}

} // namespace game
