/*
 * Shows the bag's entries in recycled cells and keeps track of the chosen one. Entries are shared
 * objects: selection and level are written into them, and a cell draws whatever its entry holds at
 * the next refresh. UpdateSelection therefore changes data only and relies on a later
 * RefreshCells.
 */
#include "game/meta/heroes/inventory/InventoryGridView.h"

#include "game/content/ContentManager.h"
#include "game/player/UserInventoryManager.h"
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"

#include <algorithm>

using namespace engine;

namespace game {

SavedInventoryItem InventoryItemData::GameItemSaveData() const {
    const SavedInventoryItem* saved = UserInventoryManager::Instance().UserInventory.TryGetItem(gameItemId);
    return saved ? *saved : SavedInventoryItem{.id = gameItemId};
}

void InventoryCell::Initialize() {
    // A tap on the equipment card is passed to the cell's button, so both go through one handler.
    heroEquipItem->OnSelect = [this](const auto&) { btnClick->Click(); };
    btnClick->onClick.Add(this, [this] {
        if (!Data->IsEmpty() && GetContext().OnCellClicked) GetContext().OnCellClicked(Data);
    });
}

void InventoryCell::UpdateContent(const InventoryEntry& entry) {
    // A refresh with the same entry leaves the effect running, which ShowLevelUp needs as it
    // refreshes right after starting it.
    if (entry != Data) { // the last entry may have left in the middle of its effect
        vfxLevelUp->alpha = 0;
        vfxShiny->location = 0;
    }
    Data = entry;
    const HeroEquipmentItem::Item& item = entry->EquipmentSaveData;
    const SavedInventoryItem stack = entry->GameItemSaveData();
    const bool isStack = ContentManager::Instance()->GetGameItem(stack.id) != nullptr;
    heroEquipItem->GetObject().SetActive(item != nullptr);
    gameItem->GetObject().SetActive(isStack);
    if (item) heroEquipItem->InitForInventory(item);
    if (isStack) gameItem->Init(stack);
    imgNotify->SetActive(item ? item->is_new : stack.isNew);
    imgChoose->SetActive(entry->IsChoose);
}

void InventoryCell::PlayLevelUpVfx() {
    FlashUp(*vfxLevelUp);
    SpecialExtensionShinyEffect::TriggerShinyEffect(*vfxShiny, 1.1f);
}

void InventoryGridView::ShowEntries(std::vector<InventoryEntry> entries) {
    // An index of 30 left from a longer list would point past the end of one with 24 entries.
    GetContext().SelectedIndex = -1;
    UpdateContents({});
    UpdateContents(std::move(entries));
}

void InventoryGridView::UpdateSelection(const InventoryEntry& entry) {
    int& selected = GetContext().SelectedIndex;
    const auto found = std::ranges::find(Items(), entry);
    if (found == Items().end()) return;
    // Unmarked before the new one is marked, so choosing the same entry again leaves it chosen.
    if (selected >= 0) Items()[selected]->IsChoose = false;
    selected = static_cast<int>(found - Items().begin());
    entry->IsChoose = true;
}

void InventoryGridView::ShowLevelUp(const EquipmentDataModel& raised) {
    const auto found = std::ranges::find_if(Items(), [&](const InventoryEntry& entry) {
        return entry->EquipmentSaveData && entry->EquipmentSaveData->id == raised.id;
    });
    if (found != Items().end()) {
        (*found)->EquipmentSaveData->Clone(raised);
        // An item scrolled out of sight has no cell; its record is updated all the same.
        if (ListCell* cell = CellAt(static_cast<int>(found - Items().begin())))
            static_cast<InventoryCell*>(cell)->PlayLevelUpVfx();
    }
    RefreshCells(); // also the stacks of the materials that it cost
}

} // namespace game
