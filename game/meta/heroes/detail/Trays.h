#pragma once
#include "game/meta/heroes/detail/StatLists.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"

#include <span>

namespace game {

// Trays show kinds of equipment, not what the player owns, and know only what they are handed.

struct HeroInventoryItemData {
    const EquipmentData* data = nullptr;
    EquipmentType equipmentType{};
    bool isEquipped = false, isSelected = false;
};

class HeroInventoryItemCell;

struct HeroInventoryTrayContext {
    std::function<void(HeroInventoryItemCell&)> onClicked;
};

class HeroInventoryItemCell final
    : public engine::ItemCell<std::shared_ptr<HeroInventoryItemData>, HeroInventoryTrayContext> {
public:
    engine::Ref<HeroEquipmentItem> card;
    engine::Ref<engine::SceneObject> selectedMark;
    REFLECT_DERIVED(HeroInventoryItemCell, ListCell, card, selectedMark)

    std::shared_ptr<HeroInventoryItemData> cellData;

    void Initialize() override;
    void UpdateContent(const std::shared_ptr<HeroInventoryItemData>& record) override;
};

/// A grid of equipment, what is equipped first. At most one cell is selected.
class HeroInventoryTray final
    : public engine::ItemList<std::shared_ptr<HeroInventoryItemData>, HeroInventoryTrayContext> {
public:
    REFLECT_DERIVED(HeroInventoryTray, RecyclingList, cellPrefab, cellSize)

    HeroInventoryTray();

    std::function<bool(int equipmentId)> IsItemEquipped; // asked when rows are loaded; without it nothing is
    engine::Event<HeroInventoryItemCell&> onItemSelected;

    /// Adds to what is there; rows that are none are skipped.
    void LoadData(std::span<const EquipmentData* const> rows);
    void Clear() { UpdateContents({}); }
    void SetEquippedItem(int equipmentId, bool isEquipped);
    /// Selecting the selected cell unselects it.
    void CellViewSelected(HeroInventoryItemCell& cell);
    void ClearSelectedCell() { SelectOnly(nullptr); }

private:
    void ShowSorted(std::vector<std::shared_ptr<HeroInventoryItemData>> records);
    void SelectOnly(const HeroInventoryItemData* selected);
};

/// The name, rarity and bonuses of one kind of equipment.
class HeroItemDetailTray final : public engine::Component {
public:
    engine::Ref<engine::Text> textItemName, textItemLevel, textItemRarity;
    engine::Ref<StatList> itemStatScroller;
    engine::Ref<engine::Button> buttonEquip;
    std::string levelTextFormat = "Level {0}/{1}"; // as it is found: the first level, and the cap of its rarity
    std::string rarityTextFormat = "{0}";
    REFLECT(HeroItemDetailTray, textItemName, textItemLevel, textItemRarity, itemStatScroller, buttonEquip,
            levelTextFormat, rarityTextFormat)

    engine::Event<const EquipmentData&> onEquipItem;

    void SetData(const EquipmentData& row, bool isEquipped);
    void ClearData();

    void OnCreated() override;

private:
    const EquipmentData* equipmentData = nullptr;
};

struct ItemTrayData {
    const EquipmentData *weaponData = nullptr, *gloveData = nullptr, *bootData = nullptr, *armorData = nullptr,
                        *necklaceData = nullptr, *ringData = nullptr;
};

/// A card for each of six slots.
class HeroEquippedItemTray final : public engine::Component {
public:
    engine::Ref<HeroEquipmentItem> weaponItem, gloveItem, bootItem, armorItem, necklaceItem, ringItem;
    REFLECT(HeroEquippedItemTray, weaponItem, gloveItem, bootItem, armorItem, necklaceItem, ringItem)

    engine::Event<HeroEquipmentItem&> onItemSelected;

    /// A slot without a row is blank.
    void SetEquipmentsData(const ItemTrayData& rows);

    void OnCreated() override { SetEquipmentsData({}); }
};

} // namespace game
