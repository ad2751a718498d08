#pragma once
#include "engine/ui/Toggle.h"
#include "game/meta/heroes/inventory/InventoryGridView.h"

#include <optional>

namespace game {

/// One button of the bag's filter row.
class FilterItem final : public engine::Component {
public:
    std::string sprSelect, sprNormal;
    engine::Color colorsSelect, colorNormal;
    engine::Ref<engine::Image> imgIcon;
    engine::Ref<engine::Text> txtName;
    engine::Ref<engine::Button> btnClick;
    engine::Ref<engine::SceneObject> choose, notify;
    REFLECT(FilterItem, sprSelect, sprNormal, colorsSelect, colorNormal, imgIcon, txtName, btnClick, choose, notify)

    void ActiveChoose(bool isChosen);
    void ActiveNotify(bool hasNewItems) { notify->SetActive(hasNewItems); }
};

/// What decides between two pieces of equipment first, after what is worn.
enum class InventoryOrder { Rarity, Level };
REFLECT_ENUM(InventoryOrder, Rarity, Level)

/// Fills the bag's grid with what the chosen button lets through, and keeps the buttons' red dots.
class InventoryFilter final : public engine::Component {
public:
    engine::Ref<FilterItem> filterAll, filterSpecial;
    engine::Ref<FilterItem> filterWeapon, filterGloves, filterArmor, filterBoost, filterNecklec, filterHat;
    engine::Ref<FilterItem> filterRing; // backpacks; rings have no button
    engine::Ref<FilterItem> filterPet;  // may be left out
    engine::Ref<InventoryGridView> gridView;
    REFLECT(InventoryFilter, filterAll, filterSpecial, filterWeapon, filterGloves, filterArmor, filterBoost,
            filterNecklec, filterPet, filterHat, filterRing, gridView)

    InventoryOrder order = InventoryOrder::Rarity;
    engine::Event<int> OnFilter; // after each run, with the number of entries that aren't empty

    /// Lists everything, or only this type, and sets all dots.
    void Init(std::optional<EquipmentType> onlyType = {});
    void Run(FilterItem& button);
    /// Nothing happens without a current filter.
    void ResetCurFilter();
    void ForgetCurFilter() { curFilter = nullptr; }
    /// Meanwhile only equipment that nobody wears is listed.
    void OnActiveExtractMode(bool isOn);

    /// Sets the dots that depend on an entry which the player has looked at.
    void OnNotifySeen(const InventoryItemData& entry);
    bool OnNotifySpecilal();

    void OnCreated() override;

private:
    struct TypeButton {
        EquipmentType type;
        FilterItem* button;
    };
    std::vector<TypeButton> TypeButtons() const;
    std::vector<FilterItem*> Buttons() const;
    /// None: of all types.
    std::vector<InventoryEntry> ListEquipment(std::optional<EquipmentType> type) const;
    bool OnNotifyEquipment(const TypeButton& filter);

    engine::Ref<FilterItem> curFilter;
    bool isExtractMode = false;
};

/// One line of the sort menu.
class InventoryToggleSort final : public engine::Component {
public:
    engine::Ref<engine::Toggle> toggle;
    InventoryOrder keySort{};
    REFLECT(InventoryToggleSort, toggle, keySort)
};

/// The menu that chooses the order of the bag's equipment.
class InventorySort final : public engine::Component {
public:
    engine::Ref<engine::Button> btnSort;
    engine::Ref<engine::Text> txtBtnSort;
    engine::Ref<engine::SceneObject> sortItems;
    std::vector<engine::Ref<InventoryToggleSort>> sortToggles;
    engine::Ref<InventoryFilter> filter;
    REFLECT(InventorySort, btnSort, txtBtnSort, sortItems, sortToggles, filter)

    void Init() { OnToggle(InventoryOrder::Rarity); }
    void OnToggle(InventoryOrder order);

    void OnCreated() override;
};

} // namespace game
