#include "engine/assets/Classes.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "game/modes/spawning/SpawnSystems.h"

namespace game {

void AddSpawningClasses(engine::Classes& classes) {
    classes.Add<AdventureSpawnSystem>();
    classes.Add<CampainSpawnSystem>();
}

} // namespace game
