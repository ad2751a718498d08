#include "engine/assets/Classes.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/meta/heroes/visuals/MenuMotions.h"
#include "game/meta/heroes/widgets/NotifyHeroIcon.h"

namespace game {

void AddHeroClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<AutoRotate>();
    classes.Add<AutoScale>();
    classes.Add<CharVisualComponent>();
    classes.Add<NotifyHeroIcon>();
    classes.Add<NotifyInventoryIcon>();
    classes.Add<RotateCharacter>();
}

} // namespace game
