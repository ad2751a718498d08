/*
 * Ties the window of one hero to the panel with its level and equipment. The window decides who is
 * shown and hands that hero down in HeroGeneralInfoProperties; the panel fills its slots from
 * there and answers equipment events by itself. The window gives the panel its anchor through
 * InitPosSeeEquipInfo when it adds its listeners, ahead of any tap on a slot.
 */
#pragma once
#include "engine/ui/Toggle.h"
#include "engine/ui/UiRect.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/session/ViewModel.h"
#include "game/ui/panels/APanel.h"
#include "game/ui/panels/UIPanel.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/widgets/heroes/HeroSelectionWindowProperties.h"

namespace game {

struct MenuRequest;

// What the panel shows. Setup refuses it if the view model or its HeroData is null.
struct HeroGeneralInfoProperties {
    std::shared_ptr<HeroInfoViewModel> vmHeroInfo;
    bool isOtherUserProfile = false;
};

/// A hero's level and equipment slots.
class PanelHeroGeneralInfo final : public APanel {
public:
    engine::Ref<engine::Text> txtLevel;
    // Their order is free, as a slot is found by its equipType.
    std::vector<engine::Ref<EquipGeneralItem>> equipGeneralItems; // one for each kind
    REFLECT_DERIVED(PanelHeroGeneralInfo, APanel, txtLevel, equipGeneralItems)

    void Setup(HeroGeneralInfoProperties shown);
    // Public because the window registers it as a listener on the panel's behalf.
    void ReloadEquip(const EquipmentDataModel& item);
    /// Where the panel of a tapped slot opens.
    void InitPosSeeEquipInfo(engine::Ref<engine::UiRect> anchor) { posSeeEquipInfo = std::move(anchor); }
    void TurnOffAllNotify();

    void OnCreated() override;

private:
    EquipGeneralItem* SlotOf(const EquipmentDataModel& item) const;
    /// None while no hero is shown.
    EquipGeneralItem* Refill(const EquipmentDataModel& item);
    void SeeEquipment(HeroEquipmentItem::Item item) const;
    void OnChangeEquip(const ChangeEquipEventData& change);
    void OnLevelUpEquipment(const EquipmentDataModel& item);

    // Empty until the first Setup that brings a hero, and kept when a later one brings none.
    HeroGeneralInfoProperties properties;
    engine::Ref<engine::UiRect> posSeeEquipInfo;
};

/// One hero in person, with its equipment and a sheet for each tab.
class HeroSelectionWindow final : public BaseMainMenuWindow<HeroSelectionWindowProperties> {
public:
    using Tab = HeroSelectionWindowProperties::Tab;
    using enum HeroSelectionWindowProperties::Tab;

    engine::Ref<engine::Image> imgBackground;
    std::vector<std::string> arrSprBg; // styles: the first for ordinary heroes, the last for blockchain heroes
    engine::Ref<PanelHeroGeneralInfo> panelHeroGeneralInfo;
    engine::Ref<SheetUIContainer> sheetContainer;
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<engine::Button> btnBack, btnChangeHero, btnGoRental, btnListHero;
    engine::Ref<engine::SceneObject> upgradeDot;
    engine::Ref<engine::SceneObject> stepBurst; // celebrates a new level or rank
    engine::Ref<engine::UiRect> posShowEquipInfoInventory, posShowEquipInfoAtEquipSlot;
    // A toggle's place is its Tab value, so a new order here would open the wrong sheets. Each Tab
    // needs a toggle, as they are read with at(), which throws beyond the end.
    std::vector<engine::Ref<engine::Toggle>> listToggleTab;
    REFLECT_DERIVED(HeroSelectionWindow, WindowScreen, imgBackground, arrSprBg, panelHeroGeneralInfo, sheetContainer,
                    charVisual, btnBack, btnChangeHero, btnGoRental, btnListHero, upgradeDot, stepBurst,
                    posShowEquipInfoInventory, posShowEquipInfoAtEquipSlot, listToggleTab)

    static engine::Task<> OpenHeroSelectionWindow(MenuRequest request);
    static void AddTutorialControls();
    /// Who fights from now on.
    static engine::Task<> SelectHero(std::shared_ptr<HeroInfoViewModel> chosen);

    void AddListeners() override;
    void OnSetProperties(HeroSelectionWindowProperties&) override;
    void OnEnabled() override;
    void OnDisabled() override { ForgetHero(); }

private:
    void GoBack();
    void ShowHero();
    void ForgetHero();
    void Refresh();
    // Registered only while there is a hero, which is why Refresh needn't check for one.
    void OnHeroChanged(ViewModel<>&, std::string_view) { Refresh(); }
    void ShowAnew();
    void CelebrateStep();
    // Takes a plain number, since it also gets list positions; one outside infoTab to skillsTab
    // opens the info tab.
    void ShowTab(int wanted);
    void ShowInventory();
    void SetChangeHeroButton(bool isNotSelected);
    engine::Task<> ChangeHero();

    // Null while the window is out of sight or has nobody to show.
    std::shared_ptr<HeroInfoViewModel> hero;
    // Made anew for each hero. It outlives ForgetHero, which only disables it.
    std::unique_ptr<HandleNotifyHero> upgradeBadge;
};

} // namespace game
