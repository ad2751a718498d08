#include "engine/assets/Classes.h"
#include "game/widgets/header/HeaderBarComponent.h"
#include "game/widgets/header/HeaderBarPanel.h"
#include "game/widgets/header/WindowHeaderBar.h"

namespace game {

void AddHeaderClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<HeaderBarComponent>();
    classes.Add<HeaderBarPanel>();
    classes.Add<WindowHeaderBar>();
}

} // namespace game
