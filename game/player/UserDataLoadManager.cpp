/*
 * Brings the device's saved state into memory, at the start and again when the player changes.
 * LoadSavedData fills the history, settings and user data before it touches the two managers that
 * work on them.
 */
#include "game/player/UserDataLoadManager.h"

#include "game/core/storage/FactoryStorage.h"
#include "game/player/SceneData.h"
#include "game/player/ScriptableCampaignPlayHistory.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/player/UserAccountManager.h"
#include "game/player/UserInventoryManager.h"
#include "game/ui/windows/MainMenuSceneData.h"

namespace game {

void UserDataLoadManager::LoadSavedData() const {
    ScriptableCampaignPlayHistory::GetInstance()->InitData();
    ScriptableGameSettings::GetInstance()->InitData();
    ScriptableUserData::GetInstance()->InitData();

    // From now on these two follow what the player owns and achieves.
    UserAccountManager::Instance();
    UserInventoryManager::Instance();
}

void UserDataLoadManager::ChangePlayer(std::int32_t id) {
    // The storage must switch before the two loads below, or they would go on with the previous
    // player's data. The settings are not loaded again.
    FactoryStorage::ChangePlayer(id);
    ScriptableCampaignPlayHistory::GetInstance()->InitData();
    ScriptableUserData::GetInstance()->InitData();

    ScriptableAdventureGameData::GetInstance()->Clear();
    ScriptableAdventureLayout1WindowData::GetInstance()->Clear();
    MainMenuSceneData::GetInstance()->Clear();
}

} // namespace game
