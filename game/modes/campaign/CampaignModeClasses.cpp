#include "engine/assets/Classes.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "game/modes/run/NormalGameControllerStates.h"
#include "game/modes/run/RunRecords.h"
#include "game/presentation/effects/NormalGameLightHandler.h"
#include "game/presentation/music/NormalMusicHandler.h"
#include "game/world/loot/LootSystem.h"
#include "game/world/map/AGameMapHandler.h"
#include "game/world/spawning/SpawnSystems.h"

namespace game {

void AddCampaignModeClasses(engine::Classes& classes) {
    classes.Add<CampaignGameController>();
}

} // namespace game
