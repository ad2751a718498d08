#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/core/IUserInventory.h"
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/ui/panels/BasePanel.h"

#include <span>

namespace game {

struct ItemPack;
struct RewardCollectedPopupProperties;

/// The icon, name and description of an item, and how many of it the player owns.
class PanelGameItemDetail final : public engine::Component {
public:
    engine::Ref<PartItemUpgradeMat> partItemUpgardeMat;
    engine::Ref<engine::Text> txtName, txtDescription, txtAmount;
    REFLECT(PanelGameItemDetail, partItemUpgardeMat, txtName, txtDescription, txtAmount)

    /// An item without a row changes nothing.
    void Init(const SavedInventoryItem& saved);
};

/// The bag's sheet for a stack of items.
class NormalItemInfoPanel final : public BasePanel {
public:
    engine::Ref<PanelGameItemDetail> header;
    REFLECT_DERIVED(NormalItemInfoPanel, BasePanel, header)

    void Setup(const SavedInventoryItem& saved) { header->Init(saved); }
};

/// One thing that a pack may hold.
class PackItemCell final : public engine::Component {
public:
    engine::Ref<PartItemUpgradeMat> gameItemView;
    engine::Ref<HeroEquipmentItem> equipItemView;
    REFLECT(PackItemCell, gameItemView, equipItemView)

    void Init(const GameItem* item, int amount);
    void Init(int equipmentId, int rarity);

private:
    void ResetPart();
};

/// The bag's sheet for a stack of packs: shows what they may hold, and opens them. `OnOpenBoxSuccess` tells of that.
class PackNormalItemInfoPanel final : public BasePanel {
public:
    engine::Ref<PanelGameItemDetail> header;
    engine::Ref<engine::SceneObject> container; // its first child is the pattern of the cells
    engine::Ref<engine::ScrollView> scollRect;
    engine::Ref<engine::Button> btnOpen;
    REFLECT_DERIVED(PackNormalItemInfoPanel, BasePanel, header, container, scollRect, btnOpen)

    void Setup(const SavedInventoryItem& saved, const ItemPack& pack);
    /// Sorts what came out of packs into items, equipment and heroes. What has no row is left out.
    static RewardCollectedPopupProperties SortRewards(std::span<const OpenBoxReward> rewards);

    void AddListener() override { btnOpen->onClick.Add(this, &PackNormalItemInfoPanel::OpenClick); }

private:
    void OpenClick() const;

    int packId = 0;
};

/// Asks how many. Both ends of the range wrap around.
class PickQuantityPanel final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::Button> btnAdd, btnSub, btnSelect, btnClose;
    engine::Ref<engine::InputField> ipfQuantity;
    REFLECT_DERIVED(PickQuantityPanel, BasePanel, btnAdd, btnSub, btnSelect, btnClose, ipfQuantity)

    /// Begins at the most that can be chosen. Closing the panel calls nothing back.
    void Setup(unsigned maxValue, std::function<void(int)> onChosen);

    void AddListener() override;
    void BackClick() override { TurnOff(); }

private:
    void SetAmount(int amount);
    void OnTyped(const std::string& text);
    void OnClickUse();

    int Max = 1, CurAmount = 1;
    std::function<void(int)> onChooseValue;
};

} // namespace game
