/*
 * Passes the results of a fetch on to the manager's two inventories, and saves the user data when
 * a manager is destroyed. TryInstance makes the static calls harmless while no manager exists.
 */
#include "game/player/UserInventoryManager.h"

namespace game {

void UserInventoryManager::RecountItems() {
    if (UserInventoryManager* manager = TryInstance()) manager->UserInventory.Init();
}

void UserInventoryManager::ResortEquipment() {
    if (UserInventoryManager* manager = TryInstance()) manager->EquipInventoryData.Init();
}

void UserInventoryManager::AddEquipment(const ScriptableUserEquipInventory::Items& added) {
    if (UserInventoryManager* manager = TryInstance()) manager->EquipInventoryData.Add(added);
}

void UserInventoryManager::OnDestroyed() {
    if (ScriptableUserData* userData = UserData()) userData->SaveData();
}

} // namespace game
