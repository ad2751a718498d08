#include "game/arena/ArenaClasses.h"

namespace arena {

// Each list is defined in the folder whose classes it names.
void AddAttackClasses(engine::Classes& classes);
void AddControllerClasses(engine::Classes& classes);
void AddEntityClasses(engine::Classes& classes);
void AddFighterClasses(engine::Classes& classes);
void AddMapClasses(engine::Classes& classes);
void AddPowerUpClasses(engine::Classes& classes);
void AddPropClasses(engine::Classes& classes);
void AddRecordClasses(engine::Classes& classes);
void AddRoomClasses(engine::Classes& classes);
void AddSkillClasses(engine::Classes& classes);
void AddSpellClasses(engine::Classes& classes);

void AddArenaClasses(engine::Classes& classes) {
    AddAttackClasses(classes);
    AddControllerClasses(classes);
    AddEntityClasses(classes);
    AddFighterClasses(classes);
    AddMapClasses(classes);
    AddPowerUpClasses(classes);
    AddPropClasses(classes);
    AddRecordClasses(classes);
    AddRoomClasses(classes);
    AddSkillClasses(classes);
    AddSpellClasses(classes);
}

} // namespace arena
