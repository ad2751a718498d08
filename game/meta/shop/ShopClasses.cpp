#include "engine/assets/Classes.h"
#include "game/meta/shop/holiday/EventShopPanel.h"
#include "game/meta/shop/holiday/PanelConfirmGoToShop.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/session/SessionServices.h"

namespace game {

void AddShopClasses(engine::Classes& classes) {
    classes.Add<PanelLunarDailyCheckIn>();
    classes.Add<PanelLunarEventShop>();
    classes.Add<PanelMysticalShop>();
    classes.Add<PanelConfirmGoToShop>();
    classes.Add<RewardCell>();
    classes.Add<RewardCollectedPopup>();
    classes.Add<TrophyRewardPopup>();
    sessionServices->showReward = RewardCollectedPopup::SetRewardPopup;
}

} // namespace game
