/*
 * Adds `ArenaPvpGameplayController` to the class registry that the caller passes in.
 */
#include "engine/assets/Classes.h"
#include "game/arena/session/match/ArenaPvpGameplayController.h"

namespace arena {

void AddMatchClasses(engine::Classes& classes) {
    classes.Add<ArenaPvpGameplayController>();
}

} // namespace arena
