/*
 * Registers the components that move the match's cameras and its audio listener.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/camera/PvpGameplayCameraController.h"

namespace arena {

void AddCameraClasses(engine::Classes& classes) {
    classes.Add<PvpGameplayAudioListenerController>();
    classes.Add<PvpGameplayCameraController>();
}

} // namespace arena
