#pragma once
#include "engine/core/Task.h"
#include "game/meta/heroes/widgets/EquipDetails.h"
#include "game/ui/panels/APanel.h"

namespace game {

/// One piece of equipment among the details of the selected hero: equips it, takes it off and levels it.
class PanelHeroDetailEquip final : public APanel {
public:
    engine::Ref<EquipDetails> details;
    engine::Ref<engine::Button> btnEquip, btnUnequip, btnSwap, btnLevelUp, btnClose;
    engine::Ref<engine::Button> btnClose2, btnBlacksmith; // optional; the blacksmith's is left to the owner
    REFLECT_DERIVED(PanelHeroDetailEquip, APanel, details, btnEquip, btnUnequip, btnSwap, btnLevelUp, btnClose,
                    btnClose2, btnBlacksmith)

    HeroEquipmentItem::Item SavedData;
    std::function<void()> OnEquipClick, OnUnEquipClick, OnLevelUpSuccesClick; // once the server has agreed

    /// With the session's own record of the item; one that the player doesn't own is not shown.
    void Init(const EquipmentDataModel& item);
    /// It can only be levelled, and the owner closes the panel.
    void InitForInventory(HeroEquipmentItem::Item item);

    void OnCreated() override;

private:
    enum class Change { PutOn, TakeOff };
    static engine::Task<> ChangeEquipment(engine::Ref<PanelHeroDetailEquip> panel, HeroEquipmentItem::Item item,
                                          Change change);
    static engine::Task<> LevelUp(engine::Ref<PanelHeroDetailEquip> panel, HeroEquipmentItem::Item item);

    void Refresh();
    void LevelUpClick();

    bool isInventoryMode = false;
};

} // namespace game
