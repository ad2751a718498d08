#include "engine/assets/Classes.h"
#include "game/modes/campaign/ControllerParts.h"
#include "game/modes/racing/EventRaceGameController.h"

namespace game {

void AddRacingModeClasses(engine::Classes& classes) {
    classes.Add<EventRaceGameController>();
}

} // namespace game
