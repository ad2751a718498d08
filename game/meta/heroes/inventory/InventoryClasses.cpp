/*
 * Registers the bag's component classes with the engine and sets up the route to its window.
 */
#include "engine/assets/Classes.h"
#include "game/meta/heroes/inventory/InventoryWindow.h"
#include "game/meta/heroes/inventory/ItemInfoPanels.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

void AddInventoryClasses(engine::Classes& classes) {
    classes.Add<InventoryWindow>();
    classes.Add<InventoryGridView>();
    classes.Add<InventoryCell>();
    classes.Add<InventoryFilter>();
    classes.Add<FilterItem>();
    classes.Add<InventorySort>();
    classes.Add<InventoryToggleSort>();
    classes.Add<InventoryExtract>();
    classes.Add<PanelExtractDetail>();
    classes.Add<ExtractItemPanel>();
    classes.Add<PanelGameItemDetail>();
    classes.Add<NormalItemInfoPanel>();
    classes.Add<PackNormalItemInfoPanel>();
    classes.Add<PackItemCell>();
    classes.Add<PickQuantityPanel>();
    // The route is given the function that loads equipment and profile first, since the window's
    // lists read what is already in memory.
    menuRoutes->AddWindow(UINameType::InventoryWindow, InventoryWindow::OpenInventoryWindow);
}

} // namespace game
