#include "engine/assets/Classes.h"

namespace game {

void AddGuildActivityClasses(engine::Classes& classes) {}

} // namespace game
