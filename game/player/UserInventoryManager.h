#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"
#include "game/player/ScriptableUserData.h"
#include "game/player/ScriptableUserEquipInventory.h"
#include "game/player/ScriptableUserInventory.h"

namespace game {

/// What the player owns, for screens that ask without a request to the server. Lives as long as the game.
///
///     const SavedInventoryItem* gems = UserInventoryManager::Instance().UserInventory.TryGetItem(402001);
class UserInventoryManager : public helper::PersistentSingleton<UserInventoryManager> {
public:
    REFLECT(UserInventoryManager)

    ScriptableUserInventory UserInventory;
    ScriptableUserEquipInventory EquipInventoryData;
    /// None when there is no such asset.
    static ScriptableUserData* UserData() { return ScriptableUserData::GetInstance(); }

    /// At least these amounts.
    bool IsInventoryHasItems(const ItemAmounts& items) const { return UserInventory.HaveItems(items); }

    // After a fetch. Nothing happens while there is no manager.
    static void RecountItems(); // from the profile
    static void ResortEquipment();
    static void AddEquipment(const ScriptableUserEquipInventory::Items& added); // a further page of it

    void OnDestroyed() override;
};

} // namespace game
