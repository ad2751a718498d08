#include "game/hud/HudClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddBattleHudClasses(engine::Classes& classes);
void AddCheatClasses(engine::Classes& classes);
void AddDealerClasses(engine::Classes& classes);
void AddPauseClasses(engine::Classes& classes);
void AddPowerUpClasses(engine::Classes& classes);
void AddResultClasses(engine::Classes& classes);
void AddReviveClasses(engine::Classes& classes);
void AddTutorialClasses(engine::Classes& classes);

void AddHudClasses(engine::Classes& classes) {
    AddBattleHudClasses(classes);
    AddCheatClasses(classes);
    AddDealerClasses(classes);
    AddPauseClasses(classes);
    AddPowerUpClasses(classes);
    AddResultClasses(classes);
    AddReviveClasses(classes);
    AddTutorialClasses(classes);
}

} // namespace game
