/*
 * Runs the bag: it opens after its data is loaded, shows details of the selected entry, or
 * collects marks in extract mode. Rebuilding the list goes through the filter, which reports back
 * to OnFilter, where details and marks are reset and, outside extract mode, a first entry is
 * selected. The counter turn ties clicks that wait for the server to the list they were made in.
 * Hiding the window marks it stale, and the next visible frame rebuilds the list.
 */
#include "game/meta/heroes/inventory/InventoryWindow.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/Refresher.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/ItemPackService.h"
#include "game/meta/heroes/inventory/ItemInfoPanels.h"
#include "game/meta/heroes/screens/EquipInfoPanel.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

static Task<> MarkAsSeen(HeroEquipmentItem::Item item) {
    const auto equipment = APIManager::Data().EquipmentViewModel;
    // The local flags are cleared after the request, so if that throws the item still counts as
    // new.
    co_await equipment->PostEquipIsNew(item->id, false);
    item->is_new = false;
    const auto& owned = equipment->DicEquipById(); // a reload may have brought another record meanwhile
    if (const auto listed = owned.find(item->id); listed != owned.end()) listed->second->is_new = false;
}

Task<> InventoryWindow::OpenInventoryWindow(MenuRequest request) {
    ApiLoading loading;
    co_await APIManager::Data().EquipmentViewModel->GetListEquipmentDataModelAsync();
    co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    request.Open(request.properties);
}

void InventoryWindow::AddListeners() {
    gridView->GetContext().OnCellClicked = [this](InventoryEntry entry) { Start(CellClick(std::move(entry))); };
    inventoryExtract->OnActiveExtractMode.Add(this, &InventoryWindow::OnActiveExtractMode);
    inventoryFilter->OnFilter.Add(this, &InventoryWindow::OnFilter);
    auto& events = APIEventManager::Dispatcher();
    events.RegisterListener(EventID::PostExtractItem, this, &InventoryWindow::Refresh);
    events.RegisterListener(EventID::SuccessUpgradeRarityEquipment, this, &InventoryWindow::Refresh);
    events.RegisterListener(EventID::OnOpenBoxSuccess, this, &InventoryWindow::OnOpenBoxSuccess);
    // A new level is shown in place, without building the list again, so the selection stays.
    events.RegisterListener(EventID::SuccessLevelUpEquipment, gridView.Get(), &InventoryGridView::ShowLevelUp);
    onCaughtUp->Add(this, &InventoryWindow::Refresh);
}

void InventoryWindow::OnSetProperties(InventoryWindowProperties& wish) {
    inventoryFilter->ForgetCurFilter(); // so that the list is built only once
    inventoryExtract->ActiveExtractMode(false);
    inventorySort->Init();
    // Comes last: the calls above find no current filter and build nothing, whereas this one picks
    // a filter and runs it.
    inventoryFilter->Init(wish.onlyType);
}

void InventoryWindow::WhileHiding() {
    isStale = true;
    // Clicks still waiting for the server then find another turn and select nothing.
    turn++;
}

void InventoryWindow::OnFrame() {
    if (isStale) Refresh(); // it is back after a window above it, such as the shop, was closed
}

void InventoryWindow::Refresh() {
    // A hidden window stays stale, and catches up in OnFrame once it is visible.
    if (!IsVisible()) return;
    inventoryFilter->ResetCurFilter();
    inventoryFilter->OnNotifySpecilal();
}

void InventoryWindow::OnOpenBoxSuccess() {
    if (!IsVisible()) return;
    inventoryFilter->Init();
    // Init has set the dots and run filterAll; the special filter is then chosen, except in
    // extract mode, where its button is hidden.
    if (!IsExtractMode) inventoryFilter->Run(*inventoryFilter->filterSpecial);
}

void InventoryWindow::OnActiveExtractMode(bool isOn) {
    // Set before the filter runs, because that run ends in OnFilter, which reads it.
    IsExtractMode = isOn;
    inventorySort->GetObject().SetActive(!isOn);
    inventoryFilter->OnActiveExtractMode(isOn);
}

void InventoryWindow::OnFilter(int amount) {
    isStale = false;
    turn++;
    ResetInfoPanel();
    // The new entries start unmarked, so the old marks have to go with the old list.
    panelExtractDetail->ClearAll();
    inventoryExtract->SetItemOwned(amount);
    txtHint->text = IsExtractMode ? "Tap the gear that you want to extract" : "Tap something to see what it is";
    if (amount == 0) {
        txtHint->text = IsExtractMode ? "Nothing here can be extracted" : "Nothing here yet";
    } else if (!IsExtractMode) {
        Start(CellClick(FirstChoice()));
    }
}

InventoryEntry InventoryWindow::FirstChoice() const {
    const std::vector<InventoryEntry>& entries = gridView->Items();
    const auto& isLookedFor = Properties().isLookedFor;
    const auto found = std::ranges::find_if(entries, [&](const InventoryEntry& entry) {
        return isLookedFor && entry->EquipmentSaveData && isLookedFor(*entry->EquipmentSaveData);
    });
    return found == entries.end() ? entries.front() : *found;
}

void InventoryWindow::ResetInfoPanel() {
    panelExtractDetail->GetObject().SetActive(false);
    sheetContainer->Reset();
}

Task<> InventoryWindow::CellClick(InventoryEntry entry) {
    // Of two selections the later one counts, whereas marks add up.
    const int clickTurn = IsExtractMode ? turn : ++turn;
    const HeroEquipmentItem::Item item = entry->EquipmentSaveData;
    if (item && item->is_new && !co_await Logged(MarkAsSeen(item))) co_return;
    inventoryFilter->OnNotifySeen(*entry);
    // If turn is 4, a click on A makes it 5 and one on B 6; when A's request returns, 5 no longer
    // matches and B stays selected. In extract mode both clicks keep the 4, so both are marked. A
    // rebuilt list raises turn and voids them.
    if (clickTurn == turn) IsExtractMode ? ToggleMark(*entry) : Select(entry);
    // Also for an outdated click, since its dot has to vanish.
    gridView->RefreshCells();
}

void InventoryWindow::Select(const InventoryEntry& entry) {
    gridView->UpdateSelection(entry);
    if (entry->EquipmentSaveData) {
        if (auto* panel = sheetContainer->Open<EquipInfoInInventoryPanel>())
            panel->Setup({.equipSavedData = entry->EquipmentSaveData});
        return;
    }
    const SavedInventoryItem stack = entry->GameItemSaveData();
    if (const auto pack = ItemPackService::GetItemPack(ContentManager::Instance()->GetGameItem(stack.id))) {
        if (auto* panel = sheetContainer->Open<PackNormalItemInfoPanel>()) panel->Setup(stack, *pack);
    } else if (auto* panel = sheetContainer->Open<NormalItemInfoPanel>()) {
        panel->Setup(stack);
    }
}

// Expects equipment: extract mode lists nothing else, and empty cells report no clicks.
void InventoryWindow::ToggleMark(InventoryItemData& entry) {
    entry.IsChoose = !entry.IsChoose;
    if (entry.IsChoose) {
        panelExtractDetail->Add(*entry.EquipmentSaveData);
    } else {
        panelExtractDetail->Remove(*entry.EquipmentSaveData);
    }
    panelExtractDetail->GetObject().SetActive(!panelExtractDetail->IsEmpty());
}

} // namespace game
