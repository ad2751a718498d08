#pragma once
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/ui/panels/BasePanel.h"

namespace game {

/// The bag's switch between looking at things and marking equipment for extraction.
class InventoryExtract final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> partExtract, partCancleExtract;
    engine::Ref<engine::Button> btnExtract, btnCancleExtract;
    engine::Ref<engine::Text> txtItemOwned;
    REFLECT(InventoryExtract, partExtract, partCancleExtract, btnExtract, btnCancleExtract, txtItemOwned)

    engine::Event<bool> OnActiveExtractMode;

    void ActiveExtractMode(bool isOn);
    void SetItemOwned(int count);

    void OnCreated() override;
};

/// Adds up what the marked equipment gives back, and has the server take it apart. `PostExtractItem` tells when that
/// is done; the marks stay until the owner clears them.
class PanelExtractDetail final : public engine::Component {
public:
    engine::Ref<PartItemDetachEquip> materials;
    engine::Ref<engine::Button> btnExtract;
    REFLECT(PanelExtractDetail, materials, btnExtract)

    // A second `Add`, or a `Remove` of what wasn't added, does nothing.
    void Add(const EquipmentDataModel& item);
    void Remove(const EquipmentDataModel& item);
    void ClearAll();
    bool IsEmpty() const { return marked.empty(); }

    void OnCreated() override { btnExtract->onClick.Add(this, &PanelExtractDetail::ExtractClick); }

private:
    void ExtractClick();
    void ExtractSuccess() const;

    engine::OrderedMap<std::int32_t, ItemCounts> marked; // what each item returns, in the order of marking
    ItemCounts dicItemDetach;                            // their sum, in the order of the cells
};

/// The same as a panel, for any list of equipment.
class ExtractItemPanel final : public BasePanel {
public:
    engine::Ref<PanelExtractDetail> detail;
    REFLECT_DERIVED(ExtractItemPanel, BasePanel, detail)

    void Add(const EquipmentDataModel& item) { detail->Add(item); }
    void Remove(const EquipmentDataModel& item) { detail->Remove(item); }

    void TurnOff() override;
};

/// The amount of each item among the lines of the server's answer, the highest id first.
std::vector<std::pair<int, int>> GetItemFromExtraction(const ListExtractEquipDataModel& returned);

} // namespace game
