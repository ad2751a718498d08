#include "engine/assets/Classes.h"

namespace game {

void AddGuildSeasonClasses(engine::Classes& classes) {}

} // namespace game
