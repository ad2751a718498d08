/*
 * Registers the shop's component classes with the engine and connects the shop to the rest of the
 * game. AddShopClasses() adds the catalogue's classes first and the offers' last. In between it
 * adds its own, sets two popup routes and fills the hooks through which rewards and the cheat
 * menu's heroes are shown.
 */
#include "engine/assets/Classes.h"
#include "game/backend/models/HeroModels.h"
#include "game/hud/cheats/APICheatUI.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/shop/ads/AdBuffPopup.h"
#include "game/meta/shop/holiday/EventShopPanel.h"
#include "game/meta/shop/holiday/LunarCheckInPopup.h"
#include "game/meta/shop/holiday/PanelConfirmGoToShop.h"
#include "game/meta/shop/holiday/SpecialShopPopups.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/meta/shop/rewards/RewardHeroPanel.h"
#include "game/meta/shop/rewards/SpinOnlineGiftWindow.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/session/SessionServices.h"
#include "game/ui/panels/PanelM.h"

namespace game {

// Declared here and not in a header, so a changed signature has to be repeated here or the program
// no longer links.
void AddOfferClasses(engine::Classes& classes);
void AddCatalogueClasses(engine::Classes& classes);

void AddShopClasses(engine::Classes& classes) {
    AddCatalogueClasses(classes);
    classes.Add<PanelLunarDailyCheckIn>();
    classes.Add<PanelLunarEventShop>();
    classes.Add<PanelMysticalShop>();
    classes.Add<PanelConfirmGoToShop>();
    classes.Add<ItemUICheckInLunar>();
    classes.Add<LunarCheckInPopup>();
    classes.Add<ItemUISpecialShopEvent>();
    classes.Add<LunarEventShopPopup>();
    classes.Add<LunarEventTriggerPopup>();
    classes.Add<MysticalShopPopup>();
    classes.Add<ComponentPassiveBonus>();
    classes.Add<RewardHeroPanel>();
    classes.Add<RewardHeroCollectionPanel>();
    classes.Add<RewardCell>();
    classes.Add<RewardCollectedPopup>();
    classes.Add<TrophyRewardPopup>();
    classes.Add<OnlineGiftWheel>();
    classes.Add<SpinOnlineGiftWindow>();
    classes.Add<AdBuffItem>();
    classes.Add<AdBuffBrowserScrollview>();
    classes.Add<AdBuffPopup>();
    // A route ties a popup's name to the function that prepares its data and opens it.
    menuRoutes->AddPopup(UINameType::LuckySpinsWindow, OpenLuckySpinsWindow);
    menuRoutes->AddPopup(UINameType::AdBuffPopup, OpenAdBuffPopup);
    // Callers of this hook reach the popup through the session services and need not know the
    // shop.
    sessionServices->showReward = RewardCollectedPopup::SetRewardPopup;
    cheatServices->showRewardHeroes = [](const std::vector<HeroDataModel>& heroes) {
        std::vector<std::shared_ptr<HeroDataModel>> records;
        // The heroes are copied because the panel takes shared records, while the vector belongs
        // to the caller and may end first.
        for (const HeroDataModel& hero : heroes) records.push_back(std::make_shared<HeroDataModel>(hero));
        // If the panel can't be opened, the heroes are dropped without a message.
        if (auto* panel = PanelM::Open<RewardHeroPanel>()) panel->Setup(records);
    };
    AddOfferClasses(classes);
}

} // namespace game
