#include "engine/assets/Classes.h"
#include "game/presentation/camera/CameraController.h"
#include "game/presentation/camera/CameraMgr.h"

namespace game {

void AddCameraClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<CameraController>();
    classes.Add<CameraMgr>();
    classes.Add<GameCamera>();
}

} // namespace game
