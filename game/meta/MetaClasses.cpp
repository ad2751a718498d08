#include "game/meta/MetaClasses.h"

#include "engine/assets/Classes.h"
#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/menu/hub/TileColumn.h"

namespace game {

void AddMetaClasses(engine::Classes& classes) {
    classes.Add<ButtonGuildSeason>();
    classes.Add<ChapterCard>();
    classes.Add<CharVisualComponent>();
    classes.Add<HeroCard>();
    classes.Add<MainMenuUiManager>();
    classes.Add<MainMenuWindow>();
    classes.Add<NotifyHeroIcon>();
    classes.Add<NotifyInventoryIcon>();
    classes.Add<PanelLunarDailyCheckIn>();
    classes.Add<PanelLunarEventShop>();
    classes.Add<PanelMysticalShop>();
    classes.Add<TileColumn>();
    classes.Add<WorldBossButton>();
}

void AddMetaProducts() {
    FactoryApi::Add<ApiAirdrop>(ApiType::Airdrop);
}

} // namespace game
