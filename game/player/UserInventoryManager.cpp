#include "game/player/UserInventoryManager.h"

namespace game {

void UserInventoryManager::OnDestroyed() {
    if (auto* userData = ScriptableUserData::GetInstance()) userData->SaveData();
}

} // namespace game
