#pragma once
#include "engine/core/Task.h"
#include "game/meta/heroes/inventory/Extraction.h"
#include "game/meta/heroes/inventory/InventoryFilter.h"
#include "game/ui/panels/UIPanel.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

namespace game {

struct MenuRequest;

struct InventoryWindowProperties : BaseMenuWindowProperties {
    InventoryWindowProperties() : BaseMenuWindowProperties("Inventory") {}

    std::optional<EquipmentType> onlyType;                      // listed at first; none: everything
    std::function<bool(const EquipmentDataModel&)> isLookedFor; // selected at first, if there is one
};

/// The bag: all that the player owns but heroes and currencies. A tap explains an entry, or marks it for extraction.
class InventoryWindow final : public BaseMainMenuWindow<InventoryWindowProperties> {
public:
    engine::Ref<InventoryGridView> gridView;
    engine::Ref<InventoryFilter> inventoryFilter;
    engine::Ref<InventorySort> inventorySort;
    engine::Ref<InventoryExtract> inventoryExtract;
    engine::Ref<PanelExtractDetail> panelExtractDetail;
    engine::Ref<SheetUIContainer> sheetContainer;
    engine::Ref<engine::Text> txtHint; // stands where no panel does
    REFLECT_DERIVED(InventoryWindow, WindowScreen, gridView, inventoryFilter, inventorySort, inventoryExtract,
                    panelExtractDetail, sheetContainer, txtHint)

    static engine::Task<> OpenInventoryWindow(MenuRequest request);

    void AddListeners() override;
    void OnSetProperties(InventoryWindowProperties&) override;
    void OnFrame() override;
    void WhileHiding() override;

private:
    void Refresh();
    void OnActiveExtractMode(bool isOn);
    void OnFilter(int amount);
    void OnOpenBoxSuccess();
    engine::Task<> CellClick(InventoryEntry entry);
    void Select(const InventoryEntry& entry);
    InventoryEntry FirstChoice() const;
    void ToggleMark(InventoryItemData& entry);
    void ResetInfoPanel();

    bool IsExtractMode = false;
    bool isStale = false; // it has been out of sight since its last filter run
    int turn = 0;         // grows with whatever outdates a click that waits for the server
};

} // namespace game
