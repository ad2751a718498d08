#include "engine/assets/Classes.h"
#include "game/meta/shop/holiday/EventShopPanel.h"

namespace game {

void AddShopClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<PanelLunarDailyCheckIn>();
    classes.Add<PanelLunarEventShop>();
    classes.Add<PanelMysticalShop>();
}

} // namespace game
