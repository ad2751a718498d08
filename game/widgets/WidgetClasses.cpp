#include "game/widgets/WidgetClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddCellClasses(engine::Classes& classes);
void AddHeaderClasses(engine::Classes& classes);
void AddKitClasses(engine::Classes& classes);
void AddProfileClasses(engine::Classes& classes);
void AddRewardWidgetClasses(engine::Classes& classes);

void AddWidgetClasses(engine::Classes& classes) {
    AddCellClasses(classes);
    AddHeaderClasses(classes);
    AddKitClasses(classes);
    AddProfileClasses(classes);
    AddRewardWidgetClasses(classes);
}

} // namespace game
