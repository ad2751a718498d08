#include "engine/assets/Classes.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "game/modes/campaign/ControllerParts.h"

namespace game {

void AddCampaignModeClasses(engine::Classes& classes) {
    classes.Add<CampaignGameController>();
}

} // namespace game
