#include "game/player/UserInventoryManager.h"

#include "game/session/SessionServices.h"

namespace game {

void UserInventoryManager::OnCreated() {
    SingleInstance::OnCreated();
    sessionServices->initUserInventory = [] { Instance().UserInventory.Init(); };
    sessionServices->initUserEquipInventory = [] { Instance().EquipInventoryData.Init(); };
}

void UserInventoryManager::OnDestroyed() {
    if (auto* userData = ScriptableUserData::GetInstance()) userData->SaveData();
}

} // namespace game
