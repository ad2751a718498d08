#include "game/player/UserInventoryManager.h"

namespace game {

void UserInventoryManager::OnDestroyed() {
    if (ScriptableUserData* userData = UserData()) userData->SaveData();
}

} // namespace game
