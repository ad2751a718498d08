/*
 * Shows one hero with its worn equipment and one sheet at a time, and lets the player make it the
 * selected hero. ShowHero starts this when the window is enabled, or gets new properties while in
 * sight: it drops the last hero, takes the one in the properties or else the selected one,
 * subscribes to its changes and opens a tab. Later changes go through Refresh and presses through
 * ShowTab, which both use the shared hero until ForgetHero clears it. The equipment panel keeps
 * its own properties and refills single slots on equipment events.
 */
#include "game/meta/heroes/screens/HeroSelectionWindow.h"

#include "engine/core/Log.h"
#include "engine/tween/Tween.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/Refresher.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/events/InventoryEventData.h"
#include "game/hud/tutorials/TutorialScreens.h"
#include "game/meta/heroes/screens/EquipInfoPanel.h"
#include "game/meta/heroes/screens/HeroInfoSheet.h"
#include "game/meta/heroes/screens/HeroInventorySheet.h"
#include "game/meta/heroes/screens/HeroSkillSheet.h"
#include "game/meta/heroes/screens/HeroUpgradeSheet.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/player/ScriptableUserData.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

void PanelHeroGeneralInfo::OnCreated() {
    auto& events = APIEventManager::Dispatcher();
    events.RegisterListener(EventID::ChangeEquip, this, &PanelHeroGeneralInfo::OnChangeEquip);
    events.RegisterListener(EventID::SuccessLevelUpEquipment, this, &PanelHeroGeneralInfo::OnLevelUpEquipment);
}

void PanelHeroGeneralInfo::Setup(HeroGeneralInfoProperties shown) {
    // Checked before the properties are replaced, so a call without a hero leaves the panel as it
    // was. The code below reads HeroData without asking again.
    if (!shown.vmHeroInfo || !shown.vmHeroInfo->HeroData)
        return Log::Error("NULL HERO DATA at Panel hero general info");
    properties = std::move(shown);
    for (const auto& slot : equipGeneralItems) {
        slot->Init(properties.vmHeroInfo->HeroData, properties.isOtherUserProfile);
        // The handler reads the properties at the tap, so it follows a later Setup.
        slot->OnSeeEquipment = [this](const auto& item) { SeeEquipment(item); };
    }
    txtLevel->text = fmt::format("Lv.{}", properties.vmHeroInfo->HeroData->level);
}

// Opens the same panel as a card of the inventory tab does, but at the slots' anchor and marked as
// opened from a slot.
void PanelHeroGeneralInfo::SeeEquipment(HeroEquipmentItem::Item item) const {
    EquipInfoInHeroProperties info{{.equipSavedData = std::move(item), .vmHeroInfo = properties.vmHeroInfo}};
    info.panelAnchor = posSeeEquipInfo;
    info.isOpenFromEquipmentSlot = true;
    info.isOtherUserProfile = properties.isOtherUserProfile;
    if (auto* panel = PanelM::Open<EquipInfoInHeroPanel>()) panel->Setup(std::move(info));
}

void PanelHeroGeneralInfo::TurnOffAllNotify() {
    for (const auto& slot : equipGeneralItems) slot->TurnOffNotify();
}

// Finds the slot by the equipment type in the content row, not by its place in the list; the first
// match wins. An item without a row matches no slot, and ends in the same error as a type without
// one.
EquipGeneralItem* PanelHeroGeneralInfo::SlotOf(const EquipmentDataModel& item) const {
    const EquipmentData* row = ContentManager::Instance()->GetEquipmentData(item.ingame_id);
    for (const auto& slot : equipGeneralItems) {
        if (row && slot->equipType == row->EquipmentType) return slot.Get();
    }
    Log::Error("The hero has no slot for equipment {}", item.ingame_id);
    return nullptr;
}

EquipGeneralItem* PanelHeroGeneralInfo::Refill(const EquipmentDataModel& item) {
    // SlotOf is asked only while there is a hero, so an event that comes before the first Setup
    // logs no error here.
    EquipGeneralItem* slot = properties.vmHeroInfo ? SlotOf(item) : nullptr;
    if (slot) slot->Init(properties.vmHeroInfo->HeroData, properties.isOtherUserProfile);
    return slot;
}

void PanelHeroGeneralInfo::ReloadEquip(const EquipmentDataModel& item) {
    EquipGeneralItem* slot = Refill(item);
    if (!slot) return;
    if (!slot->SavedData) return Log::Info("Missing saved data");
    // The item may be one that the hero doesn't wear. Its slot is filled again all the same, but
    // the effect plays only if the ids agree.
    if (slot->SavedData->id == item.id) slot->PlayEquipedVfx();
}

// The event carries just an id, so the item is looked up in the inventory first; an unknown id
// changes nothing.
void PanelHeroGeneralInfo::OnChangeEquip(const ChangeEquipEventData& change) {
    const auto item = UserInventoryManager::Instance().EquipInventoryData.GetEquipSavedByKey(change.equipmentId);
    if (EquipGeneralItem* slot = item ? Refill(*item) : nullptr) slot->PlayEquipedVfx();
}

void PanelHeroGeneralInfo::OnLevelUpEquipment(const EquipmentDataModel& item) {
    EquipGeneralItem* slot = SlotOf(item);
    // Another item of the same type can gain a level while this slot holds something else, so the
    // type alone isn't enough: the ids must agree too.
    if (!slot || !slot->SavedData || slot->SavedData->id != item.id) return;
    // The slot's record takes the new values before SetLevel, which is given none.
    slot->SavedData->Clone(item);
    slot->PlayLevelUpVfx();
    slot->SetLevel();
}

Task<> HeroSelectionWindow::OpenHeroSelectionWindow(MenuRequest request) {
    // Without properties the window gets fresh ones, with no hero and no tab, so ShowHero falls
    // back to the selected hero and the info tab.
    request.Open(request.properties ? request.properties : std::make_shared<HeroSelectionWindowProperties>());
    co_return;
}

// Stores functions, not pointers: each looks for its window or sheet when it is called and gives
// null if there is none. So this needs no open window, and no control is held after its window has
// gone.
void HeroSelectionWindow::AddTutorialControls() {
    auto ofTab = [](Tab index) {
        return [index]() -> SceneObject* {
            const auto* window = FindFirst<HeroSelectionWindow>();
            return window ? &window->listToggleTab.at(index)->GetObject() : nullptr;
        };
    };
    tutorialScreens->heroUpgradeTab = ofTab(upgradeTab);
    tutorialScreens->heroInventoryTab = ofTab(inventoryTab);
    tutorialScreens->btnLevelUp = []() -> Button* {
        const auto* sheet = FindFirst<HeroUpgradeSheet>();
        return sheet ? sheet->steps->btnLevelUp.Get() : nullptr;
    };
    tutorialScreens->secondEquip = []() -> Button* {
        const auto* sheet = FindFirst<HeroInventorySheet>();
        return sheet ? sheet->SecondEquip() : nullptr;
    };
}

void HeroSelectionWindow::AddListeners() {
    panelHeroGeneralInfo->InitPosSeeEquipInfo(posShowEquipInfoAtEquipSlot);
    btnBack->onClick.Add(this, &HeroSelectionWindow::GoBack);
    btnChangeHero->onClick.Add(this, [this] { Start(Shown(ChangeHero())); });
    btnGoRental->onClick.Add(this, [] { SpecialExtensionUI::ShowWindow(WindowSignal::Renting); });
    btnListHero->onClick.Add(this, [] { SpecialExtensionUI::ShowAfWindow(UINameType::ListHeroWindow); });
    for (int i = 0; i < std::ssize(listToggleTab); i++) {
        // Only the toggle that goes on opens a sheet; one that goes off has nothing to do. The
        // index is captured by value, since the loop's variable is gone by the time of a press.
        listToggleTab[i]->onValueChanged.Add(this, [this, i](bool isOn) {
            if (isOn) ShowTab(i);
        });
        // Tutorials press a tab by its button.
        if (auto* button = listToggleTab[i]->GetComponent<Button>())
            button->onClick.Add(this, [this, i] { listToggleTab[i]->SetOn(true); });
    }
    APIEventManager::Dispatcher().RegisterListener(EventID::LevelUpHero, this, &HeroSelectionWindow::CelebrateStep);
    // Registered here for the panel, which registers its other two equipment events itself in
    // OnCreated.
    APIEventManager::Dispatcher().RegisterListener(EventID::SuccessUpgradeRarityEquipment, panelHeroGeneralInfo.Get(),
                                                   &PanelHeroGeneralInfo::ReloadEquip);
    onCaughtUp->Add(this, &HeroSelectionWindow::ShowAnew);
}

void HeroSelectionWindow::OnSetProperties(HeroSelectionWindowProperties&) {
    // Out of sight there is no hero, as OnDisabled forgets it; the new properties then wait for
    // OnEnabled.
    if (hero) ShowHero(); // opened again while it is in sight
}

void HeroSelectionWindow::OnEnabled() {
    if (AnyProperties()) ShowHero();
}

void HeroSelectionWindow::GoBack() {
    const auto lead = Properties().OnBackAction; // from a battle there is no window to come back to
    lead ? lead() : UI_Close();
}

void HeroSelectionWindow::ShowHero() {
    // Has to come before the hero is replaced, or the old one would keep this window as a
    // listener. It also means that the early return below leaves no hero behind.
    ForgetHero();
    const auto selected = APIManager::Data().VmListHero->SelectedHero();
    // The fallback is written into the properties, so the window stays with this hero when it is
    // enabled again with them, even if another has been selected since.
    if (!Properties().vmHeroInfo) Properties().vmHeroInfo = selected;
    if (!Properties().vmHeroInfo || !Properties().vmHeroInfo->CharacterData()) return;
    hero = Properties().vmHeroInfo;
    hero->PropertyChanged.Add(this, &HeroSelectionWindow::OnHeroChanged);

    const HeroDataModel& record = *hero->HeroData;
    // With no selected hero at all, the button stays usable.
    SetChangeHeroButton(!selected || selected->HeroData->id != record.id);
    // Started and not awaited, so the texts, slots and tab don't wait for the figure.
    Start(charVisual->ShowCharacter(record.ingame_id, record.equipped));
    Refresh();
    panelHeroGeneralInfo->Open();
    // Without styles the background stays as it is; with just one, both kinds of hero get it.
    if (!arrSprBg.empty()) imgBackground->style = hero->CharacterData()->IsNft ? arrSprBg.back() : arrSprBg.front();
    upgradeBadge = std::make_unique<HandleNotifyHero>(hero, upgradeDot);
    upgradeBadge->Enable();
    // Goes to the tab that was asked for, unlike ShowAnew, which keeps the one in use.
    ShowTab(Properties().initTab.value_or(infoTab));
}

// Runs both when the window is disabled and at the start of ShowHero, so it must bear being called
// twice in a row: the hero is null by then, but the same badge gets Disable again.
void HeroSelectionWindow::ForgetHero() {
    if (hero) hero->PropertyChanged.Remove(this, &HeroSelectionWindow::OnHeroChanged);
    if (upgradeBadge) upgradeBadge->Disable();
    stepBurst->SetActive(false); // or it would play again when the window comes back
    hero = nullptr;
}

// Needs a hero. A leased one offers the way to the rentals in place of the inventory and upgrade
// tabs.
void HeroSelectionWindow::Refresh() {
    const bool isLeased = hero->HeroData->state == TypeHeroStatus::leased;
    btnGoRental->GetObject().SetActive(isLeased);
    for (Tab index : {inventoryTab, upgradeTab}) listToggleTab.at(index)->GetObject().SetActive(!isLeased);
    panelHeroGeneralInfo->Setup({.vmHeroInfo = hero});
}

void HeroSelectionWindow::ShowAnew() {
    if (!hero) return;
    Refresh();
    const auto tab = std::ranges::find_if(listToggleTab, [](const auto& toggle) { return toggle->IsOn(); });
    // If no toggle is on, the search ends at the list's size. With four toggles and tabs 0 to 3
    // that gives 4, which ShowTab turns into the info tab.
    ShowTab(static_cast<int>(tab - listToggleTab.begin()));
}

void HeroSelectionWindow::CelebrateStep() {
    stepBurst->SetActive(false); // so that it plays from its beginning
    stepBurst->SetActive(hero != nullptr);
    Text& level = *panelHeroGeneralInfo->txtLevel;
    // A second step within 0.4 seconds would otherwise leave two tweens pulling at the same scale.
    // The label jumps to 1.8 times its size and shrinks back to 1.
    KillTweens(level);
    level.GetTransform().SetLocalScale(glm::vec3(1.8f));
    TweenScale(level, 1, 0.4f).SetEase(Ease::OutBack);
}

void HeroSelectionWindow::ShowTab(int wanted) {
    if (!hero) return;
    const int tab = wanted >= infoTab && wanted <= skillsTab ? wanted : infoTab;
    // Silently, because the toggle's own listener calls ShowTab and would set the sheet up a
    // second time.
    listToggleTab.at(tab)->SetOnSilently(true);
    auto setUp = [this](auto* sheet) {
        if (sheet) sheet->Setup(hero);
    };
    switch (tab) {
    // The inventory goes its own way because its sheet also needs a handler for tapped cards.
    case inventoryTab: return ShowInventory();
    case upgradeTab: return setUp(sheetContainer->Open<HeroUpgradeSheet>());
    case skillsTab: return setUp(sheetContainer->Open<HeroSkillSheet>());
    default: return setUp(sheetContainer->Open<HeroInfoSheet>());
    }
}

void HeroSelectionWindow::ShowInventory() {
    auto* sheet = sheetContainer->Open<HeroInventorySheet>();
    if (!sheet) return;
    sheet->Setup(hero);
    // Given anew at each opening, since the sheet drops it when it is turned off.
    sheet->OnSeeInfoItem = [this](HeroEquipmentItem::Item item) {
        if (auto* panel = PanelM::Open<EquipInfoInHeroPanel>())
            panel->Setup({{.equipSavedData = std::move(item), .vmHeroInfo = hero}, posShowEquipInfoInventory});
    };
}

void HeroSelectionWindow::SetChangeHeroButton(bool isNotSelected) {
    btnChangeHero->interactable = isNotSelected;
    if (auto* box = btnChangeHero->GetComponent<Image>())
        box->SetValues(isNotSelected ? GraphicMaterial{} : DBM::Config().visualConfig.materialConfig.matDisableObject);
    if (auto* label = btnChangeHero->GetInChildren<Text>(true))
        label->text = isNotSelected ? "Change Hero" : "Selected";
}

Task<> HeroSelectionWindow::ChangeHero() {
    if (!hero) co_return;
    // The button changes only after the selection has gone through; if the request throws, it
    // stays usable.
    co_await SelectHero(hero);
    SetChangeHeroButton(false);
}

// Takes the pointer by value, so the hero outlives the wait even if the window forgets it
// meanwhile.
Task<> HeroSelectionWindow::SelectHero(std::shared_ptr<HeroInfoViewModel> chosen) {
    ApiLoading loading;
    // The request comes first: if it throws, neither the session's selected hero nor the saved
    // choice has changed.
    co_await chosen->PostSelectThisHero();
    APIManager::Data().VmListHero->SetSelectedHero(chosen);
    ScriptableUserData& user = *ScriptableUserData::GetInstance();
    user.SavedData.characterChooseID = chosen->HeroData->ingame_id;
    user.SaveData();
}

} // namespace game
