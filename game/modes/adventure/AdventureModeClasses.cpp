#include "engine/assets/Classes.h"
#include "engine/ui/Button.h"
#include "game/modes/adventure/AdventureGameController.h"
#include "game/modes/adventure/AdventureMode2GameplayController.h"
#include "game/modes/campaign/ControllerParts.h"

namespace game {

void AddAdventureModeClasses(engine::Classes& classes) {
    classes.Add<AdventureDemov>();
    classes.Add<AdventureGameController>();
    classes.Add<AdventureMode2GameplayController>();
    classes.Add<AdventureRewardManager>();
    classes.Add<InfinityRewardManager>();
    classes.Add<NormalAdventureSession>();
    classes.Add<NormalAdventureSessionState>();
}

} // namespace game
