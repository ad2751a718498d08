/*
 * Adds the concrete entity manager to the given classes.
 */
#include "engine/assets/Classes.h"
#include "game/arena/session/core/EntityManager.h"

namespace arena {

void AddControllerClasses(engine::Classes& classes) {
    classes.Add<ArenaPvpEntityManager>();
}

} // namespace arena
