/*
 * Adds the power-up components and their data type to the caller's class list; the data type is
 * the one entry registered with a folder.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/powerups/PowerUpCollector.h"
#include "game/arena/world/powerups/PowerUpDropHandler.h"
#include "game/arena/world/powerups/PowerUpEntity.h"

namespace arena {

void AddPowerUpClasses(engine::Classes& classes) {
    classes.Add<PowerUpCollector>();
    classes.Add<PowerUpDropHandler>();
    classes.Add<PowerUpEntity>();
    classes.Add<ScriptablePowerUpEntityData>(records::powerUp.folder);
}

} // namespace arena
