/*
 * Registers the chapter reward cell in the given class list.
 */
#include "engine/assets/Classes.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

namespace game {

void AddRewardWidgetClasses(engine::Classes& classes) {
    classes.Add<ChapterRewardItem>();
}

} // namespace game
