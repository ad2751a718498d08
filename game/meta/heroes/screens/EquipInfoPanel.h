#pragma once
#include "game/meta/heroes/widgets/EquipDetails.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/panels/BasePanel.h"

namespace game {

struct BaseEquipInfoProperties {
    HeroEquipmentItem::Item equipSavedData;
    std::shared_ptr<HeroInfoViewModel> vmHeroInfo = std::make_shared<HeroInfoViewModel>();
    bool isOpenInFuse = false; // no action is offered
    bool activePartConsumeEquip = true;
};

struct EquipInfoInHeroProperties : BaseEquipInfoProperties {
    engine::Ref<engine::UiRect> panelAnchor; // where its middle goes; none: the middle of the screen
    bool isOpenFromEquipmentSlot = false;
    bool isOtherUserProfile = false;
};

/// One piece of equipment: what it gives, what its next level costs, and what the player can do with it.
class BaseEquipInfoPanel : public BasePanel {
public:
    engine::Ref<EquipDetails> details;
    engine::Ref<engine::Button> btnEquip, btnUnEquip, btnSwap, btnLevelUp, btnFuse, btnClose;
    engine::Ref<engine::SceneObject> actions; // holds all buttons but the last
    REFLECT_DERIVED(BaseEquipInfoPanel, BasePanel, details, btnEquip, btnUnEquip, btnSwap, btnLevelUp, btnFuse,
                    btnClose, actions)

    void AddListener() override;

protected:
    struct Offers {
        bool equip = false, unEquip = false, swap = false, levelUp = false, fuse = false;
    };

    void ShowItem(BaseEquipInfoProperties shown);
    virtual Offers Offered() const = 0;
    bool IsMaxLevel() const { return details->IsMaxLevel(); }

    BaseEquipInfoProperties properties;
    const EquipmentData* row = nullptr;

private:
    const EquipmentDataModel& Saved() const { return *properties.equipSavedData; }
    void ReloadData();
    void SetButtons();
    void OnClickLevelUp();
    void OnLevelledUp(const HeroEquipmentItem::Item& raised);
};

/// Over the hero screens. A press beside it closes it.
class EquipInfoInHeroPanel final : public BaseEquipInfoPanel {
public:
    engine::Ref<engine::UiRect> window;
    REFLECT_DERIVED(EquipInfoInHeroPanel, BaseEquipInfoPanel, window)

    void Setup(EquipInfoInHeroProperties shown);

    void OnFrame() override;

private:
    Offers Offered() const override;

    bool isOpenFromEquipmentSlot = false;
};

/// For an inventory, where no hero is at hand. Its cells learn of a new level by `SuccessLevelUpEquipment`.
class EquipInfoInInventoryPanel final : public BaseEquipInfoPanel {
public:
    REFLECT_DERIVED(EquipInfoInInventoryPanel, BaseEquipInfoPanel)

    void Setup(BaseEquipInfoProperties shown) { ShowItem(std::move(shown)); }

private:
    Offers Offered() const override { return {.levelUp = !IsMaxLevel(), .fuse = true}; }
};

} // namespace game
