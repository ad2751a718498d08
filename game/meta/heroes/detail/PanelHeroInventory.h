#pragma once
#include "engine/core/Task.h"
#include "game/meta/heroes/widgets/EquipCards.h"
#include "game/ui/panels/APanel.h"

namespace game {

struct ChangeEquipEventData;

/// The inventory tab of a hero's details: a card for all that the selected hero could wear.
class PanelHeroInventory final : public APanel {
public:
    engine::Ref<engine::SceneObject> equipContainer; // its first child is the pattern of the cards
    REFLECT_DERIVED(PanelHeroInventory, APanel, equipContainer)

    void Open() override;
    void Init();
    engine::Button* SecondEquip() const { return EquipCards::TutorialButton(*equipContainer); }

    void OnCreated() override;

private:
    engine::Task<> OfferTutorial();
    void OnChangeEquip(const ChangeEquipEventData& change);
};

} // namespace game
