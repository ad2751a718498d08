/*
 * Adds the tabs, panels, lists, cells, trays and the window of the hero details to the given class
 * registry in a single call. StatList, StatListCell and HeroMoreDetailWindow reach it through
 * PanelHeroInfo.h, which includes StatLists.h.
 */
#include "engine/assets/Classes.h"
#include "game/meta/heroes/detail/PanelHeroDetailEquip.h"
#include "game/meta/heroes/detail/PanelHeroInfo.h"
#include "game/meta/heroes/detail/PanelHeroInventory.h"
#include "game/meta/heroes/detail/TabGroupHeroInfo.h"
#include "game/meta/heroes/detail/Trays.h"

namespace game {

void AddHeroDetailClasses(engine::Classes& classes) {
    classes.Add<TabGroupHeroInfo>();
    classes.Add<TabHeroInfo>();
    classes.Add<StatList>();
    classes.Add<StatListCell>();
    classes.Add<HeroMoreDetailWindow>();
    classes.Add<PanelHeroInfo>();
    classes.Add<HeroDetailComponent>();
    classes.Add<PanelHeroDetailEquip>();
    classes.Add<PanelHeroInventory>();
    classes.Add<HeroInventoryTray>();
    classes.Add<HeroInventoryItemCell>();
    classes.Add<HeroItemDetailTray>();
    classes.Add<HeroEquippedItemTray>();
}

} // namespace game
