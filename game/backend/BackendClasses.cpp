#include "engine/assets/Classes.h"
#include "game/backend/core/APIManager.h"

namespace game {

void AddBackendClasses(engine::Classes& classes) {
    classes.Add<APIManager>();
}

} // namespace game
