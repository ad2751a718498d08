#include "game/meta/heroes/screens/HeroInventorySheet.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/events/APIEventManager.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/heroes/EquipSortComparer.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

void HeroInventorySheet::AddListener() {
    auto& events = APIEventManager::Dispatcher();
    events.RegisterListener(EventID::ChangeEquip, this, &HeroInventorySheet::ReloadData);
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

void HeroInventorySheet::ReloadData() {
    if (!hero) return;
    items.clear();
    if (const auto owned = APIManager::Data().EquipmentViewModel->ListEquipmentDataModel()) items = owned->data;
    std::erase_if(items, [this](const auto& item) {
        const EquipmentData* row = ContentManager::Instance()->GetEquipmentData(item->ingame_id);
        return row && row->EquipmentType == EquipmentType::Weapon && !row->IsMatchEquip(hero->CharacterData());
    });
    const EquipSortComparer order{hero->HeroData.get()};
    std::ranges::stable_sort(items,
                             [order](const auto& x, const auto& y) { return std::is_lt(order.Compare(*x, *y)); });
    ShowCards();
}

void HeroInventorySheet::ShowCards() {
    constexpr std::size_t fewestCards = 20;
    if (!hero) return;
    auto cells = items;
    cells.resize(std::max(cells.size(), fewestCards));
    ExtensionUI::FillData<HeroEquipmentItem>(*equipContainer, cells, [this](const auto& item, auto& card, int) {
        card.InitForHeroInventory(item, hero->HeroData);
        card.OnSelect = [this](const HeroEquipmentItem::Item& tapped) {
            if (tapped && OnSeeInfoItem) OnSeeInfoItem(tapped);
        };
    });
}

Button* HeroInventorySheet::SecondEquip() const {
    Button* button = nullptr;
    for (const HeroEquipmentItem* card : equipContainer->GetAllInChildren<HeroEquipmentItem>()) {
        if (!card->SavedData) break;
        button = card->btnChoose.Get();
        if (card->SavedData->equipment_type != EquipmentType::Weapon) break;
    }
    return button;
}

Task<> HeroInventorySheet::OfferTutorial() {
    constexpr int equipStep = 5;
    co_await Delay(0.2);
    TutorialSystem& tutorials = TutorialSystem::Instance();
    if (hero && !tutorials.IsCompleteTut(E_Tutorial::Tutorial4) && tutorials.HasScreensFor(E_Tutorial::Tutorial4))
        tutorials.ActiveTut(E_Tutorial::Tutorial4, equipStep);
}

} // namespace game
