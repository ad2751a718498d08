#include "game/modes/ModeClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddAdventureModeClasses(engine::Classes& classes);
void AddBossModeClasses(engine::Classes& classes);
void AddCampaignModeClasses(engine::Classes& classes);
void AddLootClasses(engine::Classes& classes);
void AddRacingModeClasses(engine::Classes& classes);
void AddRunClasses(engine::Classes& classes);
void AddSpawningClasses(engine::Classes& classes);
void AddSurvivalModeClasses(engine::Classes& classes);

void AddModeClasses(engine::Classes& classes) {
    AddAdventureModeClasses(classes);
    AddBossModeClasses(classes);
    AddCampaignModeClasses(classes);
    AddLootClasses(classes);
    AddRacingModeClasses(classes);
    AddRunClasses(classes);
    AddSpawningClasses(classes);
    AddSurvivalModeClasses(classes);
}

} // namespace game
