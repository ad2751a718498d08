#include "engine/assets/Classes.h"
#include "game/presentation/sounds/SfxHandler.h"
#include "game/presentation/sounds/SfxManager.h"

namespace game {

void AddSoundClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<SfxManager>();
    classes.Add<SfxHandler>();
}

} // namespace game
