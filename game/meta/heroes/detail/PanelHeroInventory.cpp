/*
 * Lists the equipment that the selected hero can wear and keeps the cards' notification marks
 * current. Opening the tab rebuilds the cards and then offers the equip lesson after a short wait.
 * Between openings, a ChangeEquip event refreshes marks on the existing cards without building
 * them anew.
 */
#include "game/meta/heroes/detail/PanelHeroInventory.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/meta/heroes/UpgradeTutorial.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

using namespace engine;

namespace game {

void PanelHeroInventory::OnCreated() {
    // Registered at creation and not in Open, so reopening the tab doesn't add a second listener.
    APIEventManager::Dispatcher().RegisterListener(EventID::ChangeEquip, this, &PanelHeroInventory::OnChangeEquip);
}

void PanelHeroInventory::Open() {
    APanel::Open();
    Init();
    Start(OfferTutorial());
}

void PanelHeroInventory::Init() {
    const ScriptableUserEquipInventory& gear = UserInventoryManager::Instance().EquipInventoryData;
    const auto selected = APIManager::Data().VmListHero->SelectedHero();
    auto items = EquipCards::Wearable(selected ? selected->CharacterData() : nullptr, nullptr);
    // Pieces worn by another character are dropped, while those on the selected hero stay in the
    // list.
    std::erase_if(items, [&gear](const auto& item) { return gear.IsEquipedByOtherCharacter(*item); });
    EquipCards::Fill(*equipContainer, std::move(items), nullptr);
}

Task<> PanelHeroInventory::OfferTutorial() {
    co_await Delay(0.2);
    OfferUpgradeTutorial(UpgradeLesson::equip);
}

void PanelHeroInventory::OnChangeEquip(const ChangeEquipEventData& change) {
    const auto item = UserInventoryManager::Instance().EquipInventoryData.GetEquipSavedByKey(change.equipmentId);
    const EquipmentData* row = item ? ContentManager::Instance()->GetEquipmentData(item->ingame_id) : nullptr;
    if (!row) return;
    for (const HeroEquipmentItem* card : equipContainer->GetAllInChildren<HeroEquipmentItem>()) {
        // A change can alter the marks of rival pieces of the same type: after a ring is put on,
        // the ring cards are refreshed and the boots are left alone. Cards without a record or a
        // row are skipped.
        if (card->SavedData && card->Data && card->Data->EquipmentType == row->EquipmentType)
            HandleEquipNotify{.CurSavedData = card->SavedData, .goNotify = card->goNotify}.Refresh();
    }
}

} // namespace game
