/*
 * Shows equipment kinds, taken from content rows, in three trays: a selectable grid, the details
 * of one kind and the six worn slots. The grid's cells report taps through the shared context to
 * the tray, which updates the records, redraws and posts an event. The trays don't call each
 * other; their owner connects them through those events.
 */
#include "game/meta/heroes/detail/Trays.h"

#include "engine/data/TextFormat.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/StatAddedConfig.h"

#include <algorithm>

using namespace engine;

namespace game {

/// As a piece of that kind looks when it is found.
static void ShowKind(HeroEquipmentItem& card, const EquipmentData* row) {
    if (!row) return card.InitInEquipmentSlot(nullptr);
    // The card expects an item record, so one is made up from the row at level 1. Its id is left
    // unset because no owned piece stands behind it.
    card.InitInEquipmentSlot(
        std::make_shared<EquipmentDataModel>(EquipmentDataModel{.ingame_id = row->ID,
                                                                .equipment_type = row->EquipmentType,
                                                                .level = 1,
                                                                .rarity = static_cast<int>(row->Rarity)}));
}

void HeroInventoryItemCell::Initialize() {
    card->OnSelect = [this](const auto&) { GetContext().onClicked(*this); };
}

void HeroInventoryItemCell::UpdateContent(const std::shared_ptr<HeroInventoryItemData>& record) {
    // Kept because a cell is reused for other records, and the tray reads from here which one was
    // tapped.
    cellData = record;
    ShowKind(*card, record->data);
    card->ProcessChangeEquip(record->isEquipped);
    selectedMark->SetActive(record->isSelected);
}

HeroInventoryTray::HeroInventoryTray() {
    columns = 3;
    cellSize = 150;
    GetContext().onClicked = [this](HeroInventoryItemCell& cell) { CellViewSelected(cell); };
}

void HeroInventoryTray::LoadData(std::span<const EquipmentData* const> rows) {
    // A copy of the present list, so a second call adds to the earlier rows and does not replace
    // them. Null rows are skipped, and without the IsItemEquipped callback a row counts as not
    // equipped.
    auto records = Items();
    for (const EquipmentData* row : rows) {
        if (!row) continue;
        const bool isEquipped = IsItemEquipped && IsItemEquipped(row->ID);
        records.push_back(
            std::make_shared<HeroInventoryItemData>(HeroInventoryItemData{row, row->EquipmentType, isEquipped}));
    }
    ShowSorted(std::move(records));
}

void HeroInventoryTray::SetEquippedItem(int equipmentId, bool isEquipped) {
    const auto found = std::ranges::find(Items(), equipmentId, [](const auto& record) { return record->data->ID; });
    // The records are shared, so the flag changes in place; an unknown ID changes none. Sorting
    // again then moves the item to its new position.
    if (found != Items().end()) (*found)->isEquipped = isEquipped;
    ShowSorted(Items());
}

void HeroInventoryTray::ShowSorted(std::vector<std::shared_ptr<HeroInventoryItemData>> records) {
    // Equipped items come first, by ID. The others share one key, and the stable sort keeps them
    // in their given order: 7, 9 (equipped), 5, 3 (equipped) becomes 3, 9, 7, 5.
    std::ranges::stable_sort(records, {}, [](const auto& record) {
        return std::pair(!record->isEquipped, record->isEquipped ? record->data->ID : 0);
    });
    UpdateContents(std::move(records));
}

void HeroInventoryTray::CellViewSelected(HeroInventoryItemCell& cell) {
    // Tapping the selected cell clears the selection. The event is posted in both cases, so a
    // listener has to look at isSelected to tell them apart.
    SelectOnly(cell.cellData->isSelected ? nullptr : cell.cellData.get());
    onItemSelected.Post(cell);
}

void HeroInventoryTray::SelectOnly(const HeroInventoryItemData* selected) {
    // Compares addresses, so null deselects the whole list.
    for (const auto& record : Items()) record->isSelected = record.get() == selected;
    RefreshCells();
}

void HeroItemDetailTray::OnCreated() {
    // SetData may have run before this, and its content must not be wiped.
    if (!equipmentData) ClearData();
    buttonEquip->onClick.Add(this, [this] {
        if (equipmentData) onEquipItem.Post(*equipmentData);
    });
}

void HeroItemDetailTray::SetData(const EquipmentData& row, bool isEquipped) {
    // Only the address is kept, so the row has to outlive its display here.
    equipmentData = &row;
    textItemName->text = row.Name;
    textItemLevel->text =
        FormatText(levelTextFormat, 1, EquipService::GetLevelMaxByRarity(row.ID, static_cast<int>(row.Rarity)));
    textItemRarity->text = FormatText(rarityTextFormat, EnumName(row.Rarity));
    buttonEquip->GetObject().SetActive(!isEquipped);
    std::vector<LabelledStat> bonuses;
    for (std::size_t i = 0; i < row.BonusStatIDs.size(); i++) {
        if (const StatAddedConfig* bonus = ContentManager::Instance()->GetStatAddedConfig(row.BonusStatIDs[i]))
            bonuses.push_back({CharacterDataHelper::GetStatStr(*bonus, static_cast<float>(row.BonusStatValues.at(i)))});
    }
    itemStatScroller->UpdateContents(std::move(bonuses));
}

void HeroItemDetailTray::ClearData() {
    equipmentData = nullptr;
    // The braces copy the references, not the widgets, so the shown texts are what is cleared.
    for (const auto& text : {textItemName, textItemLevel, textItemRarity}) text->text.clear();
    itemStatScroller->UpdateContents({});
    buttonEquip->GetObject().SetActive(false);
}

void HeroEquippedItemTray::SetEquipmentsData(const ItemTrayData& rows) {
    const auto show = [this](const Ref<HeroEquipmentItem>& card, const EquipmentData* row) {
        ShowKind(*card, row);
        // Assigned and not added, so calling this again doesn't make one tap post twice. The card
        // is captured by value because the handler outlives this call.
        card->OnSelect = [this, card](const auto&) { onItemSelected.Post(*card); };
    };
    show(weaponItem, rows.weaponData);
    show(gloveItem, rows.gloveData);
    show(bootItem, rows.bootData);
    show(armorItem, rows.armorData);
    show(necklaceItem, rows.necklaceData);
    show(ringItem, rows.ringData);
}

} // namespace game
