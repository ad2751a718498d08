/*
 * Keeps one count per item id in an ordered map. Init rebuilds the map from the profile and then
 * posts an event, while AddItem and RemoveItem change single counts without one. These three all
 * write through Put, which adds a signed amount to what the entry already holds.
 */
#include "game/player/ScriptableUserInventory.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"

namespace game {

void ScriptableUserInventory::Init() {
    auto profile = APIManager::Data().VmMyInfo->MyInfo();
    if (!profile) return;
    // Put adds to what is there, so without this a second Init would double the counts. When there
    // is no profile, the old counts stay and no event goes out.
    items.clear();
    Put(gemId, profile->gem);
    Put(coinId, profile->gold);
    Put(energyId, profile->energy);
    Put(heroUpgradeId, profile->upgrade_material.hero);
    Put(weaponUpgradeId, profile->upgrade_material.weapon);
    Put(equipUpgradeId, profile->upgrade_material.equipment);
    for (const DataMyInfo::Box& box : profile->boxes) Put(box.id, box.amount); // an id may come twice
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
}

void ScriptableUserInventory::Put(int itemId, std::int64_t amount) {
    SavedInventoryItem& item = items[itemId];
    item.id = itemId;
    // The sum is signed and 64 bits wide: 5 held and -8 put gives -3, which becomes 0 instead of
    // wrapping. The entry stays, so HasItem remains true at a count of 0.
    item.count = static_cast<unsigned>(std::clamp<std::int64_t>(item.count + amount, 0, ~0u));
}

const SavedInventoryItem* ScriptableUserInventory::TryGetItem(int itemId) const {
    auto found = items.find(itemId);
    return found == items.end() ? nullptr : &found->second;
}

bool ScriptableUserInventory::HaveItems(const ItemAmounts& wanted) const {
    return std::ranges::all_of(wanted, [this](auto& each) {
        const SavedInventoryItem* item = TryGetItem(each.first);
        // An id without an entry fails even when the wanted amount is 0.
        return item && item->count >= each.second;
    });
}

void ScriptableUserInventory::AddItem(int itemId, unsigned amount) {
    const auto& content = ContentManager::Instance();
    if (content && content->GetGameItem(itemId)) Put(itemId, amount);
}

void ScriptableUserInventory::RemoveItem(int itemId, unsigned amount) {
    if (HasItem(itemId)) Put(itemId, -std::int64_t{amount});
}

} // namespace game
