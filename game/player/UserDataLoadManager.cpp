#include "game/player/UserDataLoadManager.h"

#include "game/player/ScriptableCampaignPlayHistory.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/player/UserAccountManager.h"
#include "game/player/UserInventoryManager.h"

namespace game {

void UserDataLoadManager::LoadSavedData() const {
    ScriptableCampaignPlayHistory::GetInstance()->InitData();
    ScriptableGameSettings::GetInstance()->InitData();
    ScriptableUserData::GetInstance()->InitData();

    // From now on these two follow what the player owns and achieves.
    UserAccountManager::Instance();
    UserInventoryManager::Instance();
}

} // namespace game
