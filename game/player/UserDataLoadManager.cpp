#include "game/player/UserDataLoadManager.h"

#include "game/player/ScriptableCampaignPlayHistory.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/player/ScriptableUserData.h"

namespace game {

void UserDataLoadManager::LoadSavedData() const {
    ScriptableCampaignPlayHistory::GetInstance()->InitData();
    ScriptableGameSettings::GetInstance()->InitData();
    ScriptableUserData::GetInstance()->InitData();
}

} // namespace game
