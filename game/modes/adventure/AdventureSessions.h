#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/modes/run/NormalDungeonSession.h"
#include "game/player/SceneData.h"
#include "game/player/ScriptableAdventurePlayHistory.h"

#include <memory>

namespace engine {
class Button;
}

namespace game {

class NormalDungeonPlayerSession;
struct AdventureConfig;

/// The tower of the run.
class NormalAdventureSession : public engine::Component {
public:
    REFLECT(NormalAdventureSession)

    std::shared_ptr<const game::AdventureConfig> AdventureConfig;

    /// The highest floor that the player had cleared when progress was last fetched; 1 without a record.
    int UnlockedLevel() const;
    bool IsFirstClear(int floor) const { return floor > UnlockedLevel(); }
    int PlaysLeft() const;
    NormalDungeonSession::Rewards GetRewardAtFloor(int floor) const;
};

/// The player's choice of tower and floor, which outlives the scene.
class NormalAdventureSessionState : public engine::Component {
public:
    engine::Ref<ScriptableAdventureGameData> adventureGameData;
    REFLECT(NormalAdventureSessionState, adventureGameData)

    int AdventureID() const { return adventureGameData->SelectedAdventureID(); }
    int SelectedFloor() const { return adventureGameData->SelectedStartLevel(); }
    void SetSelectedFloor(int floor) { adventureGameData->SetSelectedStartLevel(floor); }
    bool IsPlayAgain() const { return adventureGameData->IsPlayAgain; }
    void SetIsPlayAgain(bool value) { adventureGameData->IsPlayAgain = value; }
};

/// Adds up what the floors of one visit to a tower have given, for the floor window to show afterwards. The server
/// grants the real rewards.
class AdventureRewardManager : public engine::Component {
public:
    engine::Ref<NormalAdventureSession> adventureSession;
    engine::Ref<NormalAdventureSessionState> adventureSessionState;
    engine::Ref<ScriptableAdventurePlayHistory> adventurePlayHistory;
    REFLECT(AdventureRewardManager, adventureSession, adventureSessionState, adventurePlayHistory)

    void OnCreated() override;
    void OnStarted() override;

private:
    void OnLevelCleared();
};

/// That of an endless tower, whose floors give nothing.
class InfinityRewardManager : public engine::Component {
public:
    engine::Ref<NormalAdventureSession> adventureSession;
    engine::Ref<NormalDungeonPlayerSession> dungeonPlayerSession;
    engine::Ref<ScriptableAdventurePlayHistory> adventurePlayHistory;
    REFLECT(InfinityRewardManager, adventureSession, dungeonPlayerSession, adventurePlayHistory)
};

/// A developers' button that starts a survival run without the server. It hides itself at its start.
class AdventureDemov : public engine::Component {
public:
    engine::Ref<engine::Button> btnPlayGame;
    REFLECT(AdventureDemov, btnPlayGame)

    void OnCreated() override;
    void OnStarted() override;

private:
    void PlayGame();
};

} // namespace game
