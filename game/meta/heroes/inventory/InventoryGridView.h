#pragma once
#include "engine/screens/ItemList.h"
#include "game/core/IUserInventory.h"
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"

namespace game {

/// One place of the bag: a piece of equipment, a stack of items, or nothing.
struct InventoryItemData {
    static constexpr int noItem = -1;

    HeroEquipmentItem::Item EquipmentSaveData;
    int gameItemId = noItem;
    bool IsChoose = false; // selected, or marked for extraction

    bool IsEmpty() const { return !EquipmentSaveData && gameItemId == noItem; }
    /// Looked up each time, since every fetch of the profile makes the records anew.
    SavedInventoryItem GameItemSaveData() const;
};

/// Cells come and go as the grid scrolls, so whoever remembers a choice keeps its entry.
using InventoryEntry = std::shared_ptr<InventoryItemData>;

struct InventoryContext {
    int SelectedIndex = -1;
    std::function<void(InventoryEntry)> OnCellClicked; // never for an empty one
};

class InventoryCell final : public engine::ItemCell<InventoryEntry, InventoryContext> {
public:
    engine::Ref<HeroEquipmentItem> heroEquipItem;
    engine::Ref<PartItemUpgradeMat> gameItem;
    engine::Ref<engine::Button> btnClick;
    engine::Ref<engine::SceneObject> imgChoose, imgNotify;
    engine::Ref<engine::Image> vfxLevelUp; // flashes up and fades
    engine::Ref<engine::Shine> vfxShiny;
    REFLECT_DERIVED(InventoryCell, ListCell, heroEquipItem, gameItem, btnClick, imgChoose, imgNotify, vfxLevelUp,
                    vfxShiny)

    InventoryEntry Data;

    void Initialize() override;
    void UpdateContent(const InventoryEntry& entry) override;
    void PlayLevelUpVfx();
};

class InventoryGridView final : public engine::ItemList<InventoryEntry, InventoryContext> {
public:
    REFLECT_DERIVED(InventoryGridView, RecyclingList, cellPrefab, cellSize)

    /// From the top, with nothing selected.
    void ShowEntries(std::vector<InventoryEntry> entries);
    /// Makes this the one chosen entry; `RefreshCells` shows it.
    void UpdateSelection(const InventoryEntry& entry);
    /// Shows the item's new level, with an effect if its cell is in sight.
    void ShowLevelUp(const EquipmentDataModel& raised);
};

} // namespace game
