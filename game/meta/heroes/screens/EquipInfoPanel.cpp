/*
 * Shows one piece of equipment and turns what the player may do with it into visible buttons and
 * server requests. `ShowItem` stores the properties and finds the content row, `ReloadData` draws
 * them, and `SetButtons` asks the derived panel's `Offered` which actions fit. The click handlers
 * read the stored properties at the time of the click, so one registration serves whichever item
 * is shown. After a level-up the new record replaces the stored one and the same drawing path runs
 * again.
 */
#include "game/meta/heroes/screens/EquipInfoPanel.h"

#include "engine/core/Log.h"
#include "engine/ui/UiInput.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ConfigAPI.h"
#include "game/backend/core/Refresher.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/screens/FuseItemPanel.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {

void BaseEquipInfoPanel::AddListener() {
    // A reply can arrive after the panel is gone, so the callback holds a `Ref` and tests it
    // before use.
    const auto close = [panel = Ref<BaseEquipInfoPanel>(this)] {
        if (panel) panel->TurnOff();
    };
    btnClose->onClick.Add(this, close);
    onCaughtUp->Add(this, close); // the item may be gone
    btnEquip->onClick.Add(
        this, [this, close] { Start(APIManager::Data().VmListHero->PostEquipItem(properties.equipSavedData, close)); });
    btnUnEquip->onClick.Add(this, [this, close] {
        Start(APIManager::Data().VmListHero->PostUnEquipItem(properties.equipSavedData, close));
    });
    btnSwap->onClick.Add(
        this, [this, close] { Start(properties.vmHeroInfo->PostChangeWeapon(properties.equipSavedData, close)); });
    btnLevelUp->onClick.Add(this, &BaseEquipInfoPanel::OnClickLevelUp);
    btnFuse->onClick.Add(this, [this] {
        TurnOff();
        if (auto* panel = PanelM::Open<FuseItemPanel>())
            panel->Setup({properties.equipSavedData, properties.vmHeroInfo});
    });
}

// The properties must be stored first, since `Saved` reads from them. Without a content row the
// panel closes, because drawing and `Offered` both dereference `row`.
void BaseEquipInfoPanel::ShowItem(BaseEquipInfoProperties shown) {
    properties = std::move(shown);
    row = ContentManager::Instance()->GetEquipmentData(Saved().ingame_id);
    if (row) return ReloadData();
    Log::Error("Equipment {} has no row", Saved().ingame_id);
    TurnOff();
}

void BaseEquipInfoPanel::ReloadData() {
    details->Show(properties.equipSavedData, *row);
    if (APIManager::Config().Environment == VersionEnvironment::Env::Dev)
        details->txtName->text += fmt::format(" - {}", Saved().id);
    // The flag can only hide the part; when it is true, the part stays as `Show` left it.
    if (!properties.activePartConsumeEquip) details->partConsumeEquip->GetObject().SetActive(false);
    SetButtons();
}

void BaseEquipInfoPanel::SetButtons() {
    // In fuse mode `Offered` is not asked at all: every offer is false, which hides the buttons
    // and their holder.
    const Offers offers = properties.isOpenInFuse ? Offers{} : Offered();
    btnEquip->GetObject().SetActive(offers.equip);
    btnUnEquip->GetObject().SetActive(offers.unEquip);
    btnSwap->GetObject().SetActive(offers.swap);
    btnLevelUp->GetObject().SetActive(offers.levelUp);
    btnFuse->GetObject().SetActive(offers.fuse);
    details->ShowMainAction(offers.equip || offers.swap);
    actions->SetActive(offers.equip || offers.unEquip || offers.swap || offers.levelUp || offers.fuse);
}

void BaseEquipInfoPanel::OnClickLevelUp() {
    if (!details->CheckLevelUp()) return;
    const auto onSuccess = [panel = Ref<BaseEquipInfoPanel>(this)](const HeroEquipmentItem::Item& raised) {
        if (panel) panel->OnLevelledUp(raised);
    };
    Start(APIManager::Data().VmListHero->PostLevelUpItem(properties.equipSavedData, properties.vmHeroInfo, onSuccess));
}

// The events go out before the id is compared, so listeners hear of the new level even when this
// panel already shows something else.
void BaseEquipInfoPanel::OnLevelledUp(const HeroEquipmentItem::Item& raised) {
    APIEventManager::Dispatcher().PostEvent(EventID::SuccessLevelUpEquipment, *raised);
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
    if (raised->id != Saved().id) return; // the panel has gone on to another item
    properties.equipSavedData = raised;
    ReloadData();
    details->PlayLevelUpVfx();
    details->levelUpStat->LevelUpAnim();
}

void EquipInfoInHeroPanel::Setup(EquipInfoInHeroProperties shown) {
    // Must be set before `ShowItem`, which reaches `Offered` through `SetButtons`. `ShowItem`
    // takes the base struct, so this flag would not get there with the properties.
    isOpenFromEquipmentSlot = shown.isOpenFromEquipmentSlot;
    if (shown.isOtherUserProfile) { // only to be looked at
        // Fuse mode is reused here because it already takes away every action.
        shown.isOpenInFuse = true;
        shown.activePartConsumeEquip = false;
    }
    // The anchor's middle goes to canvas coordinates first and then into those of the window's
    // parent, as the two may sit in different places of the tree.
    window->anchoredPosition =
        shown.panelAnchor ? window->Parent()->FromCanvas(shown.panelAnchor->ToCanvas({0, 0})) : glm::vec2(0);
    ShowItem(shown);
}

BaseEquipInfoPanel::Offers EquipInfoInHeroPanel::Offered() const {
    const HeroInfoViewModel& hero = *properties.vmHeroInfo;
    const bool isWorn = ScriptableUserEquipInventory::IsEquipedByChar(*properties.equipSavedData, hero.HeroData.get());
    if (row->EquipmentType != EquipmentType::Weapon)
        return {.equip = !isWorn, .unEquip = isWorn, .levelUp = !IsMaxLevel(), .fuse = true};
    const bool isOwner = !hero.HeroData || hero.HeroData->state == TypeHeroStatus::owner;
    // A weapon is swapped, never taken off. For example, an owner who opens the worn weapon below
    // its highest level gets level-up and fuse, but no swap. A view model without hero data counts
    // as owned.
    return {.swap = !isWorn && !isOpenFromEquipmentSlot && row->IsMatchEquip(hero.CharacterData()),
            .levelUp = isOwner && !IsMaxLevel(),
            .fuse = isOwner};
}

void EquipInfoInHeroPanel::OnFrame() {
    BaseEquipInfoPanel::OnFrame();
    // This looks at where the pointer is held in each frame, not where the press began, so
    // dragging out of the window closes it too.
    const auto held = uiInput->HeldAt();
    if (held && IsVisible() && !window->CanvasArea().Contains(*held)) TurnOff();
}

} // namespace game
