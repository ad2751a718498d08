#include "engine/assets/Classes.h"
#include "game/world/editor/LevelEditorHelpers.h"

namespace game {

void AddEditorClasses(engine::Classes& classes) {
    classes.Add<GridInfo>();
    classes.Add<LevelEditorContentManager>();
    classes.Add<LevelEditorDependencies>();
    classes.Add<LevelEditorGraphicLoader>();
    classes.Add<LevelEditorMarks>();
    classes.Add<LevelEditorPropManager>();
}

} // namespace game
