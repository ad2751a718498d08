/*
 * Shows one piece of equipment and carries its equip, unequip and level-up requests to the server.
 * Both Init forms store the item and the mode, and Refresh then derives the buttons from them. A
 * click starts a coroutine that takes its own panel reference and item pointer. After the server's
 * answer it updates the session's models first, and touches the panel only after checking that it
 * still exists.
 */
#include "game/meta/heroes/detail/PanelHeroDetailEquip.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <stdexcept>

using namespace engine;

namespace game {

static void ShowButton(const Ref<Button>& button, bool isShown) {
    if (button) button->GetObject().SetActive(isShown);
}

void PanelHeroDetailEquip::OnCreated() {
    const auto bind = [this](const Ref<Button>& button, auto action) {
        if (button) button->onClick.Add(this, action);
    };
    // SavedData is read at the click and not at binding, so one handler serves whatever item the
    // panel shows by then.
    const auto toMake = [this](Change change) {
        return [this, change] {
            if (SavedData) Start(Shown(ChangeEquipment(this, SavedData, change)));
        };
    };
    bind(btnEquip, toMake(Change::PutOn));
    bind(btnSwap, toMake(Change::PutOn));
    bind(btnUnequip, toMake(Change::TakeOff));
    bind(btnLevelUp, [this] { LevelUpClick(); });
    bind(btnClose, [this] { Close(); });
    bind(btnClose2, [this] { Close(); });
}

void PanelHeroDetailEquip::Init(const EquipmentDataModel& item) {
    SavedData = UserInventoryManager::Instance().EquipInventoryData.GetEquipSavedByKey(item.id);
    isInventoryMode = false;
    Refresh();
}

void PanelHeroDetailEquip::InitForInventory(HeroEquipmentItem::Item item) {
    SavedData = std::move(item);
    isInventoryMode = true;
    Refresh();
}

void PanelHeroDetailEquip::Refresh() {
    const EquipmentData* row = SavedData ? ContentManager::Instance()->GetEquipmentData(SavedData->ingame_id) : nullptr;
    // Without a record or a content row the widgets keep what they showed before.
    if (!row) return;
    details->Show(SavedData, *row);
    details->item->partFrameAvatar->SetActive(isInventoryMode && details->item->IsEquipedByAnyChar());

    const bool isWorn = UserInventoryManager::Instance().EquipInventoryData.IsEquipedCurChar(*SavedData);
    const bool isWeapon = row->EquipmentType == EquipmentType::Weapon;
    // Outside the inventory at most one of the three shows: an unworn weapon gets Swap, another
    // unworn piece Equip, a worn one Unequip. A worn weapon gets none of them, so here it can be
    // replaced but not taken off.
    ShowButton(btnEquip, !isInventoryMode && !isWeapon && !isWorn);
    ShowButton(btnUnequip, !isInventoryMode && !isWeapon && isWorn);
    ShowButton(btnSwap, !isInventoryMode && isWeapon && !isWorn);
    details->ShowMainAction(!isInventoryMode && !isWorn);
    ShowButton(btnClose, !isInventoryMode);
    ShowButton(btnClose2, !isInventoryMode);
    ShowButton(btnLevelUp, !details->IsMaxLevel());
    ShowButton(btnBlacksmith, true);
}

Task<> PanelHeroDetailEquip::ChangeEquipment(Ref<PanelHeroDetailEquip> panel, HeroEquipmentItem::Item item,
                                             Change change) {
    // Fetched before the first wait, so the request, the model change and the event concern one
    // hero even if the selection moves meanwhile.
    const auto roster = APIManager::Data().VmListHero;
    const auto equipment = APIManager::Data().EquipmentViewModel;
    const auto hero = roster->SelectedHero();
    if (!hero) throw std::runtime_error("No hero is selected");
    // Keeps this value when a piece is taken off; putting one on replaces it with what Wear
    // returns.
    std::int32_t former = HeroInfoViewModel::noItem;
    {
        ApiLoading loading;
        if (change == Change::PutOn) {
            // The model follows the request: if this throws, the hero's gear stays as it was and
            // no event goes out.
            co_await equipment->PostEquipItem(hero->HeroData->id, item->id);
            former = hero->Wear(item);
        } else {
            co_await equipment->PostUnequipItem(hero->HeroData->id, item->id);
            hero->TakeOff(item->equipment_type);
        }
        co_await Logged(roster->ReloadHeroList()); // the change stands even if this fails
    }
    // Posted before the panel is checked, so listeners hear of the change even when the panel is
    // gone.
    APIEventManager::Dispatcher().PostEvent(EventID::ChangeEquip,
                                            ChangeEquipEventData(item->id, hero->HeroData, former));
    if (!panel) co_return;
    // A copy, taken before Close, so the call below doesn't depend on the state of the closed
    // panel.
    const auto onDone = change == Change::PutOn ? panel->OnEquipClick : panel->OnUnEquipClick;
    panel->Close();
    if (onDone) onDone();
}

void PanelHeroDetailEquip::LevelUpClick() {
    if (SavedData && details->CheckLevelUp()) Start(Shown(LevelUp(this, SavedData)));
}

Task<> PanelHeroDetailEquip::LevelUp(Ref<PanelHeroDetailEquip> panel, HeroEquipmentItem::Item item) {
    {
        ApiLoading loading;
        const auto raised = co_await APIManager::Data().EquipmentViewModel->PostLevelUpItem(item->id);
        if (!raised) throw std::runtime_error("The server sent no item");
        item->level = raised->level;
        // The item may have come from the owner through InitForInventory, so the record in the
        // player's inventory is raised separately.
        if (const auto listed = UserInventoryManager::Instance().EquipInventoryData.GetEquipSavedByKey(item->id))
            listed->level = raised->level;
        co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo()); // the level stands even if these fail
        co_await Logged(APIManager::Data().VmListHero->ReloadHeroList());
    }
    if (panel && panel->OnLevelUpSuccesClick) panel->OnLevelUpSuccesClick();
    // Checked again because the callback just run may have removed the panel.
    if (!panel) co_return;
    panel->Refresh();
    panel->details->PlayLevelUpVfx();
    // Asked after Refresh, which has handed the raised item to details; at the top level there is
    // no stat animation.
    if (!panel->details->IsMaxLevel()) panel->details->levelUpStat->LevelUpAnim();
}

} // namespace game
