/*
 * Turns cleared campaign floors into account experience in the saved user data. OnCreated
 * subscribes to the level-clear event, OnGameLevelCleared lets only the campaign mode through, and
 * OnCampaignLevelClear adds the floor's experience, raises the level when enough has gathered and
 * saves.
 */
#include "game/player/UserAccountManager.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/AccountExpConfig.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/player/ScriptableUserData.h"

namespace game {

void UserAccountManager::OnCreated() {
    SingleInstance::OnCreated();
    // Only the instance that the singleton answers with may listen; a second listener would count
    // each clear twice.
    if (&Instance() != this) return;
    APIEventManager::Dispatcher().RegisterListener(EventID::GameLevelCleared, this,
                                                   &UserAccountManager::OnGameLevelCleared);
}

void UserAccountManager::OnGameLevelCleared(const LevelClearEventData& cleared) {
    if (cleared.gameplayMode == GameplayModes::Campaign) OnCampaignLevelClear(cleared);
}

void UserAccountManager::OnCampaignLevelClear(const LevelClearEventData& cleared) {
    ScriptableUserData& store = *ScriptableUserData::GetInstance();
    WorldBossPersonalRewardUserData& user = store.SavedData;
    const AccountExpConfig* next = ContentManager::Instance()->GetAccountExpConfig(user.accountLevel + 1);
    const DungeonFloorConfig* floor =
        ContentManager::Instance()->GetDungeonFloorConfig(cleared.dungeonID, cleared.floor);
    if (!next || !floor) return; // the top level, or a floor that only the server knows

    user.currentAccountExp += floor->AccountExp;
    // With 80 held, 250 gained and 100 needed, the level rises once and 230 remain, to be compared
    // with the following row at the next clear.
    if (user.currentAccountExp >= next->Exp) { // one level for each clear, the rest counts at the next
        user.currentAccountExp -= next->Exp;
        user.accountLevel++;
        APIEventManager::Dispatcher().PostEvent(EventID::AccountLevelUp);
    }
    store.SaveData();
}

} // namespace game
