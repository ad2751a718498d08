#include "game/player/PlayerClasses.h"

#include "engine/assets/Classes.h"
#include "game/player/FeatureUnlockManager.h"
#include "game/player/GameEventSystemManager.h"
#include "game/player/SceneData.h"
#include "game/player/ScriptableAdventurePlayHistory.h"
#include "game/player/ScriptableCampaignPlayHistory.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/player/ScriptableSettingUIData.h"
#include "game/player/UserAccountManager.h"
#include "game/player/UserDataLoadManager.h"
#include "game/player/UserInventoryManager.h"

namespace game {

void AddPlayerClasses(engine::Classes& classes) {
    classes.Add<ChangeEquipmentGameEvent>();
    classes.Add<ScriptableAdventureGameData>();
    classes.Add<ScriptableAdventureLayout1WindowData>();
    classes.Add<ScriptableDungeonGameData>();
    classes.Add<ScriptableGameResultCharacterImageSettings>();
    classes.Add<ScriptableShopFakeData>();
    classes.Add<ScriptableAdventurePlayHistory>();
    classes.Add<ScriptableCampaignPlayHistory>();
    classes.Add<ScriptableGameSettings>();
    classes.Add<ScriptableSettingUIData>();
    classes.Add<ScriptableUserData>();
    classes.Add<FeatureUnlockManager>();
    classes.Add<GameEventSystemManager>();
    classes.Add<UserAccountManager>();
    classes.Add<UserDataLoadManager>();
    classes.Add<UserInventoryManager>();
}

} // namespace game
