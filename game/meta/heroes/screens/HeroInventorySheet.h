#pragma once
#include "engine/core/Task.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/ui/panels/BasePanel.h"

namespace game {

class HeroInfoViewModel;

/// The gear tab of the hero window: all that the hero could wear, what it does wear first.
class HeroInventorySheet final : public BasePanel {
public:
    engine::Ref<engine::SceneObject> equipContainer; // its first child is the pattern of the cards
    REFLECT_DERIVED(HeroInventorySheet, BasePanel, equipContainer)

    std::function<void(HeroEquipmentItem::Item)> OnSeeInfoItem; // until the sheet is turned off

    void Setup(std::shared_ptr<HeroInfoViewModel> shown);
    /// The card that the tutorial points at; none without any equipment.
    engine::Button* SecondEquip() const;

    void AddListener() override;
    void TurnOff() override;

private:
    void OnChangeEquip();
    void ReloadData();
    void ShowCards();
    engine::Task<> OfferTutorial();

    std::shared_ptr<HeroInfoViewModel> hero;
    std::vector<HeroEquipmentItem::Item> items; // the session's own records, in the order of the cards
};

} // namespace game
