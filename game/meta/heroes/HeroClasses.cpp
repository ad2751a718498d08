/*
 * Registers the classes of the hero screens, widgets and visuals with the engine, then adds the
 * route and the tutorial controls of the hero selection window. `AddHeroClasses` is the entry
 * point and calls two further functions for the hero detail and inventory classes.
 */
#include "engine/assets/Classes.h"
#include "game/meta/heroes/screens/EquipInfoPanel.h"
#include "game/meta/heroes/screens/FuseItemPanel.h"
#include "game/meta/heroes/screens/HeroInfoSheet.h"
#include "game/meta/heroes/screens/HeroInventorySheet.h"
#include "game/meta/heroes/screens/HeroSelectionWindow.h"
#include "game/meta/heroes/screens/HeroSkillSheet.h"
#include "game/meta/heroes/screens/HeroUpgradeSheet.h"
#include "game/meta/heroes/screens/ItemDetailPopup.h"
#include "game/meta/heroes/screens/ListHeroWindow.h"
#include "game/meta/heroes/screens/UnlockHeroWindow.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/meta/heroes/visuals/Character3d.h"
#include "game/meta/heroes/visuals/MenuMotions.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/meta/heroes/widgets/HeroSlots.h"
#include "game/meta/heroes/widgets/NotifyHeroIcon.h"
#include "game/meta/heroes/widgets/StatLines.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

// Declared here instead of in a header, so the signatures have to match their definitions exactly.
// A difference shows up only when linking.
void AddHeroDetailClasses(engine::Classes& classes);
void AddInventoryClasses(engine::Classes& classes);

void AddHeroClasses(engine::Classes& classes) {
    // These two groups are registered by their own functions. Without either call the program
    // would still compile, but the classes of that group would not be added here.
    AddHeroDetailClasses(classes);
    AddInventoryClasses(classes);
    // The type is given only as a template argument, so a class is registered by naming it here,
    // and its header has to be included above. Registering one panel doesn't cover its siblings.
    classes.Add<EquipDetails>();
    classes.Add<AutoRotate>();
    classes.Add<AutoScale>();
    classes.Add<CharVisualComponent>();
    classes.Add<Character3dRenderer>();
    classes.Add<Character3dVisualComponent>();
    classes.Add<BoolGameEvent>();
    classes.Add<NotifyHeroIcon>();
    classes.Add<NotifyInventoryIcon>();
    classes.Add<RotateCharacter>();
    classes.Add<NotifySelectBtn>();
    classes.Add<NotifyEquip>();
    classes.Add<HeroEquipmentItem>();
    classes.Add<EquipGeneralItem>();
    classes.Add<PartItemUpgradeMat>();
    classes.Add<PartItemConsumeEquip>();
    classes.Add<PartItemConsumeHero>();
    classes.Add<PartItemDetachEquip>();
    classes.Add<HeroUpgradeStatItem>();
    classes.Add<EquipStat>();
    classes.Add<PartEquipStat>();
    classes.Add<ItemUIStatRow>();
    classes.Add<HeroStatDetailPanel>();
    classes.Add<HeroStatOverviewPanel>();
    classes.Add<HeroInfoSheet>();
    classes.Add<ItemUISlotHeroSkill>();
    classes.Add<HeroSkillSheet>();
    classes.Add<PanelHeroDetailSkill>();
    classes.Add<PanelHeroSkill>();
    classes.Add<HeroUpgradeSteps>();
    classes.Add<HeroUpgradeSheet>();
    classes.Add<PanelHeroUpgrade>();
    classes.Add<HeroInventorySheet>();
    classes.Add<EquipInfoInHeroPanel>();
    classes.Add<EquipInfoInInventoryPanel>();
    classes.Add<FuseItemPanel>();
    classes.Add<RewardFusePanel>();
    classes.Add<PanelHeroGeneralInfo>();
    classes.Add<HeroSelectionWindow>();
    classes.Add<ItemUISlotHero>();
    classes.Add<ItemUISlotHeroNft>();
    classes.Add<ItemUISlotHeroLocked>();
    classes.Add<PartHeroUnlock>();
    classes.Add<ListHeroWindow>();
    classes.Add<UnlockHeroWindow>();
    classes.Add<IntGameEvent>();
    classes.Add<ItemDetailPopup>();
    // Ties the window's name to the static function that opens it, so a caller of the route needs
    // no window object. `menuRoutes` is dereferenced here and therefore has to exist before this
    // function runs.
    menuRoutes->AddWindow(UINameType::HeroSelectionWindow, HeroSelectionWindow::OpenHeroSelectionWindow);
    HeroSelectionWindow::AddTutorialControls();
}

} // namespace game
