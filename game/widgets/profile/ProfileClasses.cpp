#include "engine/assets/Classes.h"
#include "game/widgets/profile/Avatar.h"
#include "game/widgets/profile/AvatarComponent.h"
#include "game/widgets/profile/ItemAvatar.h"

namespace game {

void AddProfileClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<Avatar>();
    classes.Add<AvatarComponent>();
    classes.Add<ItemAvatar>();
}

} // namespace game
