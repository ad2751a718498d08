/*
 * Lists the equipment that a hero can wear as cards, and passes a tapped card on to OnSeeInfoItem.
 * Setup and the events for worn or upgraded equipment go through ReloadData, which collects the
 * items anew and then calls ShowCards; a level-up only fills the cards again. Once TurnOff has
 * dropped the hero, ReloadData and ShowCards return at once.
 */
#include "game/meta/heroes/screens/HeroInventorySheet.h"

#include "engine/core/Loop.h"
#include "engine/ui/UiInput.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/UpgradeTutorial.h"
#include "game/meta/heroes/widgets/EquipCards.h"
#include "game/session/HeroInfoViewModel.h"

using namespace engine;

namespace game {

void HeroInventorySheet::AddListener() {
    auto& events = APIEventManager::Dispatcher();
    events.RegisterListener(EventID::ChangeEquip, this, &HeroInventorySheet::OnChangeEquip);
    events.RegisterListener(EventID::SuccessUpgradeRarityEquipment, this, &HeroInventorySheet::ReloadData);
    events.RegisterListener(EventID::SuccessLevelUpEquipment, this, &HeroInventorySheet::ShowCards);
}

void HeroInventorySheet::Setup(std::shared_ptr<HeroInfoViewModel> shown) {
    hero = std::move(shown);
    ReloadData();
    Start(OfferTutorial());
}

void HeroInventorySheet::TurnOff() {
    OnSeeInfoItem = nullptr;
    hero = nullptr;
    BasePanel::TurnOff();
}

void HeroInventorySheet::OnChangeEquip() {
    ReloadData();
    uiInput->LetSettle(*equipContainer); // what is worn comes first, so the other cards have moved
}

void HeroInventorySheet::ReloadData() {
    if (!hero) return;
    items = EquipCards::Wearable(hero->CharacterData(), hero->HeroData.get());
    ShowCards();
}

void HeroInventorySheet::ShowCards() {
    if (!hero) return;
    for (HeroEquipmentItem* card : EquipCards::Fill(*equipContainer, items, hero->HeroData)) {
        // OnSeeInfoItem is looked up at the tap, so it may be set after Setup.
        card->OnSelect = [this](const HeroEquipmentItem::Item& tapped) {
            if (tapped && OnSeeInfoItem) OnSeeInfoItem(tapped);
        };
    }
}

Button* HeroInventorySheet::SecondEquip() const {
    return EquipCards::TutorialButton(*equipContainer);
}

Task<> HeroInventorySheet::OfferTutorial() {
    // The sheet may be turned off during the wait, so the hero is checked after it.
    co_await Delay(0.2);
    if (hero) OfferUpgradeTutorial(UpgradeLesson::equip);
}

} // namespace game
