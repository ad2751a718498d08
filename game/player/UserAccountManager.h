#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

namespace game {

struct LevelClearEventData;

/// Raises the account level that this device keeps when floors of the campaign are cleared. Lives as long as the game.
class UserAccountManager : public helper::PersistentSingleton<UserAccountManager> {
public:
    REFLECT(UserAccountManager)

    void OnCreated() override;

private:
    void OnGameLevelCleared(const LevelClearEventData& cleared);
    void OnCampaignLevelClear(const LevelClearEventData& cleared);
};

} // namespace game
