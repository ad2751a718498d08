#include "engine/assets/Classes.h"
#include "game/meta/shop/holiday/EventShopPanel.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"

namespace game {

void AddShopClasses(engine::Classes& classes) {
    classes.Add<PanelLunarDailyCheckIn>();
    classes.Add<PanelLunarEventShop>();
    classes.Add<PanelMysticalShop>();
    classes.Add<RewardCollectedPopup>();
}

} // namespace game
