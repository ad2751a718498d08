/*
 * Passes one registry through the class lists of the arena's folders, so that a caller needs a
 * single call and no knowledge of the folders. The lists are declared here by hand, so a list
 * renamed in its folder alone still compiles and fails only when the program is linked. Nothing is
 * kept between calls.
 */
#include "game/arena/ArenaClasses.h"

namespace arena {

// Each list is defined in the folder whose classes it names.
void AddAttackClasses(engine::Classes& classes);
void AddCameraClasses(engine::Classes& classes);
void AddBotClasses(engine::Classes& classes);
void AddControllerClasses(engine::Classes& classes);
void AddEffectClasses(engine::Classes& classes);
void AddEntityClasses(engine::Classes& classes);
void AddFighterClasses(engine::Classes& classes);
void AddInputClasses(engine::Classes& classes);
void AddMapClasses(engine::Classes& classes);
void AddMatchHudClasses(engine::Classes& classes);
void AddMatchWindowClasses(engine::Classes& classes);
void AddPassiveClasses(engine::Classes& classes);
void AddPowerUpClasses(engine::Classes& classes);
void AddOverheadClasses(engine::Classes& classes);
void AddMatchClasses(engine::Classes& classes);
void AddLobbyClasses(engine::Classes& classes);
void AddPropClasses(engine::Classes& classes);
void AddRecordClasses(engine::Classes& classes);
void AddRoomClasses(engine::Classes& classes);
void AddSkillClasses(engine::Classes& classes);
void AddSpellClasses(engine::Classes& classes);
void AddSpellControlClasses(engine::Classes& classes);
void AddWidgetClasses(engine::Classes& classes);

// A new list needs both a declaration above and a call here. With the declaration alone the
// program still builds, but this function doesn't add the folder's classes. The calls run one
// after the other on the same registry, in the order of the declarations.
void AddArenaClasses(engine::Classes& classes) {
    AddAttackClasses(classes);
    AddCameraClasses(classes);
    AddBotClasses(classes);
    AddControllerClasses(classes);
    AddEffectClasses(classes);
    AddEntityClasses(classes);
    AddFighterClasses(classes);
    AddInputClasses(classes);
    AddMapClasses(classes);
    AddMatchHudClasses(classes);
    AddMatchWindowClasses(classes);
    AddPassiveClasses(classes);
    AddPowerUpClasses(classes);
    AddOverheadClasses(classes);
    AddMatchClasses(classes);
    AddLobbyClasses(classes);
    AddPropClasses(classes);
    AddRecordClasses(classes);
    AddRoomClasses(classes);
    AddSkillClasses(classes);
    AddSpellClasses(classes);
    AddSpellControlClasses(classes);
    AddWidgetClasses(classes);
}

} // namespace arena
