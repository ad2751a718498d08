#pragma once
#include "game/player/SavedDataKey.h"
#include "game/player/SavedDataWrapper.h"

#include <vector>

namespace game {

/// What this device knows of the player without asking the server.
struct WorldBossPersonalRewardUserData {
    int characterChooseID = 0; // the content row of the hero chosen last
    int accountLevel = 1;
    int currentAccountExp = 0; // towards the next level
    std::vector<int> unlockedFeatureIds;
    REFLECT(WorldBossPersonalRewardUserData, characterChooseID, accountLevel, currentAccountExp, unlockedFeatureIds)

    std::string_view GetKey() const { return SavedDataKey::USER_SAVED_DATA_KEY; }
    static constexpr bool isPlayers = true;
};

class ScriptableUserData : public SavedDataWrapper<ScriptableUserData, WorldBossPersonalRewardUserData> {
public:
    int defaultStartCharacterID = 0; // the hero of new players
    REFLECT(ScriptableUserData, defaultStartCharacterID)

    /// Whether it was unlocked here or by the server, or never asked for anything.
    bool IsUnlockFeature(int idFeature) const;

    void ResetOnStartPlay() override {}
    void ResetOnBuild() override {}

private:
    WorldBossPersonalRewardUserData NewData() const override { return {.characterChooseID = defaultStartCharacterID}; }
};

} // namespace game
