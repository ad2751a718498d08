#include "game/world/WorldClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddBossClasses(engine::Classes& classes);
void AddBotClasses(engine::Classes& classes);
void AddEditorClasses(engine::Classes& classes);
void AddMapClasses(engine::Classes& classes);
void AddObjectClasses(engine::Classes& classes);

void AddWorldClasses(engine::Classes& classes) {
    AddBossClasses(classes);
    AddBotClasses(classes);
    AddEditorClasses(classes);
    AddMapClasses(classes);
    AddObjectClasses(classes);
}

} // namespace game
