#pragma once
#include "engine/assets/Variables.h"
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/TypeModeGame.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// The small records of a run. They stand beside the mode controller and live as long as the battle scene.

namespace game {

struct DungeonBuffConfig;
struct DungeonGameModel;

/// Where the player stands in the run.
class NormalDungeonPlayerSession : public engine::Component {
public:
    REFLECT(NormalDungeonPlayerSession)

    int CurrentDungeonFloor = 0;  // from 1
    int CurrentWave = 0;          // from 0
    int CurrentLevel = 0;         // the hero's level in this run, from 1
    int PowerReceived = 0;        // power-ups earned, one for each level gained
    float CharacterExpEarned = 0; // towards the next power-up

    /// At the start of each floor.
    void Init() { CurrentWave = 0; }

    /// The power-ups that the player holds, in the order taken.
    std::vector<const DungeonBuffConfig*> CollectedBuffs() const { return collectedBuffs; }
    std::vector<int> CollectedBuffIDs() const;
    bool HasBuff(int buffID) const { return Find(buffID); }
    /// The held power-up that this one upgrades, if there is one.
    const DungeonBuffConfig* GetParentBuff(const DungeonBuffConfig& childBuff) const;
    /// An upgrade replaces its parent. False when the power-up is held already.
    bool AddDungeonBuff(const DungeonBuffConfig& buff);
    bool RemoveBuff(int buffID);
    void CleanCollectedBuff() { collectedBuffs.clear(); }

private:
    const DungeonBuffConfig* Find(int buffID) const;

    std::vector<const DungeonBuffConfig*> collectedBuffs;
};

/// The hero and the equipment keys that a run starts with, in variables that the menu shares.
class NormalCharacterSessionState : public engine::Component {
public:
    engine::Ref<engine::IntVariable> characterIdVariable;
    engine::Ref<engine::StringVariable> weaponIdVariable, gloverIdVariable, upperArmorIdVariable, lowerArmorIdVariable,
        ringIdVariable, necklaceIdVariable;
    REFLECT(NormalCharacterSessionState, characterIdVariable, weaponIdVariable, gloverIdVariable, upperArmorIdVariable,
            lowerArmorIdVariable, ringIdVariable, necklaceIdVariable)

    int CharacterID() const { return characterIdVariable->Value(); }
    const std::string& WeaponID() const { return weaponIdVariable->Value(); }
    const std::string& GloverID() const { return gloverIdVariable->Value(); }
    const std::string& UpperArmorID() const { return upperArmorIdVariable->Value(); }
    const std::string& LowerArmorID() const { return lowerArmorIdVariable->Value(); }
    const std::string& RingID() const { return ringIdVariable->Value(); }
    const std::string& NecklaceID() const { return necklaceIdVariable->Value(); }
};

/// The dungeon that the player has selected, and the run's report to the game server.
class NormalDungeonSessionState : public engine::Component {
public:
    REFLECT(NormalDungeonSessionState)

    /// Throws when no dungeon is selected.
    virtual int DungeonID() const;
    /// Reaches the server even when the scene is left meanwhile.
    virtual engine::Task<std::shared_ptr<DungeonGameModel>> SubmitGameResult(int gameId, int highestFloor,
                                                                             TypeModeGame modeGame, bool isWin);
};

/// How often the offer of power-ups was drawn anew, and how many ads were watched for the next draw, by run level.
class BuffSelectorRerollSession {
public:
    int GetRerolledCount(int level) { return rerollHistory[level]; }
    int AddLevelRerollHistory(int level) { return ++rerollHistory[level]; }
    void ResetRerolHistory(int level) { rerollHistory.erase(level); }

    int GetWatchAdReroll(int level) { return rerollCurrentWatchAd[level]; }
    int AddWatchAdReroll(int level) { return ++rerollCurrentWatchAd[level]; }
    void ResetWatchAdReroll(int level) { rerollCurrentWatchAd.erase(level); }

private:
    std::map<int, int> rerollHistory, rerollCurrentWatchAd;
};

} // namespace game
