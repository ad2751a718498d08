#include "game/meta/heroes/widgets/EquipCards.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/meta/heroes/EquipSortComparer.h"
#include "game/player/UserInventoryManager.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

std::vector<EquipCards::Item> EquipCards::Wearable(const CharacterData* character, const HeroDataModel* wearer) {
    std::vector<Item> items = UserInventoryManager::Instance().EquipInventoryData.EquipDataModels();
    std::erase_if(items, [character](const Item& item) {
        const EquipmentData* row = ContentManager::Instance()->GetEquipmentData(item->ingame_id);
        return row && row->EquipmentType == EquipmentType::Weapon && !row->IsMatchEquip(character);
    });
    const EquipSortComparer order{wearer};
    std::ranges::stable_sort(items,
                             [order](const Item& x, const Item& y) { return std::is_lt(order.Compare(*x, *y)); });
    return items;
}

std::vector<HeroEquipmentItem*> EquipCards::Fill(SceneObject& container, std::vector<Item> items,
                                                 const std::shared_ptr<HeroDataModel>& wearer) {
    constexpr std::size_t fewestCards = 20;
    items.resize(std::max(items.size(), fewestCards));
    return ExtensionUI::FillData<HeroEquipmentItem>(
        container, items, [&](const Item& item, auto& card, int) { card.InitForHeroInventory(item, wearer); });
}

Button* EquipCards::TutorialButton(SceneObject& container) {
    Button* button = nullptr;
    for (const HeroEquipmentItem* card : container.GetAllInChildren<HeroEquipmentItem>()) {
        if (!card->SavedData) break;
        button = card->btnChoose.Get();
        if (card->SavedData->equipment_type != EquipmentType::Weapon) break;
    }
    return button;
}

} // namespace game
