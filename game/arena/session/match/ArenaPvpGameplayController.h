#pragma once
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/session/match/MatchRecords.h"
#include "game/arena/session/room/ArenaPlayerManager.h"
#include "game/arena/world/camera/PvpGameplayCameraController.h"
#include "game/arena/world/map/ArenaPvpMapController.h"
#include "game/arena/world/map/DeadZoneEntity.h"

#include <set>

namespace arena {

class CoreEntityManager;
class PlayersScoreData;

/// A free-for-all: every hero against every other, and the last one standing wins. The server plays it; the same object
/// on each client turns the server's calls into windows, bars and the camera's target.
///
///     WaitForPlayer     until all humans are ready, 10 s at most
///     BeginPlay         the intro, 6 s
///     Playing           until a death leaves one hero, and 10 s more
///     SuccessfulEnded   `StartGame` gives the result
class ArenaPvpGameplayController final : public CoreGameplayGameController, public ArenaPlayerDelegate {
public:
    engine::Ref<ArenaPlayerManager> playerManager;
    engine::Ref<ArenaPvpMapController> mapController;
    engine::Ref<PvpGameplayCameraController> cameraController; // used on clients only
    engine::Ref<DeadZoneEntity> deadZoneEntity;
    REFLECT(ArenaPvpGameplayController, playerManager, mapController, cameraController, deadZoneEntity)

    /// `data` is an `ArenaSoleGameData`, the result an `ArenaPvpGameResult`.
    engine::Task<std::shared_ptr<IGameResult>> StartGame(std::shared_ptr<IGameData> data) override;
    /// Ends the match at once, and tells no client.
    void ForceStop() override;
    /// A `GameState`. On a client it is that of the last snapshot.
    int GetCurrentState() const override { return static_cast<int>(currentState); }
    /// The heroes that are alive, those of bots too.
    std::vector<ArenaCharacter*> GetRemainPlayers() const;

    void OnPlayerJoin(ArenaNetworkPlayer& player) override;
    /// The hero stays in the match, and stands still.
    void OnPlayerLeft(ArenaNetworkPlayer& player) override;

    void CommandCharacterMove(const MoveInputData& input, engine::ConnectionId connection) override;
    void CommandCharacterAttack(const AttackInputData& input, engine::ConnectionId connection) override;
    void CommandCharacterCastSpell(const SpellInputData& input, engine::ConnectionId connection) override;
    void CommandCharacterAimSpell(const SpellInputData& input, engine::ConnectionId connection) override;

    void AddEntityToManager(ArenaEntity& entity) override;
    ArenaEntity* FindNearestEntity(const glm::vec3& position, const EntityFilter& fits) const override;
    std::vector<ArenaEntity*> FilterEntity(const EntityFilter& fits) const override;

    void OnFrame() override;
    void OnLateFrame() override;

private:
    /// A player's finish, from the death until the clients are told.
    struct FinishNotice {
        int userId = 0;
        int rank = 0;
        bool haveKiller = false;
        int killerId = -1;
    };

    static CoreEntityManager& EntityManager();
    static PlayersScoreData& Scores();
    void RegisterListeners() override;
    void RemoveListeners() override;

    // The server: states
    void PrepareGameplayData(const ArenaSoleGameData& match);
    void ChangeState(GameState state);
    void InitializeGame();
    void StartWaitingForPlayers();
    void OnPlayerReadied(engine::Ref<ArenaNetworkPlayer> player);
    void SyncGameState(engine::ConnectionId connection);
    void StartGameIntro();
    engine::Task<> DoStartPlayingState();
    void StartPlayGame();
    engine::Task<> ChangeToEnd(GameState state);
    bool HasEnded() const;
    std::ptrdiff_t HumanSeats() const;
    std::shared_ptr<ArenaPvpGameResult> CalculateGameResult() const;

    // The server: seats
    void InitializeGameHeroes();
    void CreateUserHero(int userId, const ArenaSolePlayerData& seat);
    void OnCreatePowerUp(const CreatePowerUpEventData& data) override;
    void StopUnheardHeroes();
    /// Null when the command is to be ignored.
    ArenaHero* CommandedHero(engine::ConnectionId connection) const;

    // The server: eliminations
    void OnEntityTakeDamage(const TakeDamageData& data) override;
    void OnCharacterDie(const CharacterDieData& data) override;
    ArenaHero* KillerOf(const CharacterDieData& death) const;
    void LogKillScore(const ArenaHero* heroSuspect, const ArenaHero& heroVictim);
    void EndIfDecided();
    engine::Task<> OnPlayerHeroFinish(int playerId, bool haveKiller, int killerId);
    void SendFinishNotice(int userId);
    engine::Task<> AnnounceEnd();
    /// User ids, the winner first.
    static std::vector<int> FinalOrder();
    /// To one who comes after the end.
    void SendResult(engine::ConnectionId connection);
    void OnSpectatorRequest(engine::ConnectionId connection, bool haveKiller, int killerId);
    int UserToWatch(bool haveKiller, int killerId) const;

    // A client: joining
    engine::Task<> OnReceivedLocalPlayer(engine::Ref<ArenaNetworkPlayer> player, engine::Ref<ArenaHero> playerHero,
                                         ArenaSoleGameplayData setUp);
    void OnLocalHeroSet() override;
    engine::Task<> ShowHeadBars();
    engine::Task<> SyncData(engine::ConnectionId connection);
    void SyncPlayersNameBar();
    void DoSyncGameState(GameControllerSyncData data);
    void DoSyncPlayingPhase(const GameControllerSyncData& data);

    // A client: the match
    void DoShowStartGameIntro(float countdown, std::int64_t startTimeServer);
    void DoClientStartGame();
    void ShowActionPhaseWindow(int remainZumboAlive);
    void DoUpdatePlayerCount(int count);
    void DoShowKillLog(int userSuspectId, int userVictimId);
    void OnEntityBushVisionChange(BushVisionHandler* vision) override;
    bool GetShowBushGraphicCondition(const BushVisionHandler& vision, bool isLocalPlayer) const;

    // A client: being out
    void OnFinishNotice(int userId, int rank, bool haveKiller, int killerId);
    engine::Task<> DoPlayerFinished(int userId, int rank, bool haveKiller, int killerId);
    void DoUpdateSpectatorCount(int amount);
    void DoInspect(engine::Ref<ArenaCharacter> character);
    void DoLearnFinalOrder(const std::vector<int>& playerPositions);
    void DoShowResult(std::vector<int> playerPositions);
    engine::Task<> ForceShowResult();
    void OnForceShowResult();
    void DoClientEndGame();

    ArenaSoleGameplayData gameplayData;
    GameState currentState = GameState::Neutral;

    // On the server
    int currentGameDuration = 0;     // travels in the snapshot; this mode never advances it
    float currentStartCountdown = 0; // seconds left
    float waitForPlayersTime = 0;    // seconds left
    std::set<int> readiedPlayers;
    bool isDecided = false;
    int openRankReports = 0;
    std::vector<FinishNotice> unsentNotices;       // in the order of finishing
    std::map<int, std::vector<int>> usersAudience; // by watched user: one entry for each request

    // On a client
    std::optional<int> localUserId; // from the join message on; it outlasts the connection
    engine::Ref<ArenaCharacter> localInspectCharacter;
    bool isSpectatorMode = false;
    int localFinishedRank = 0; // 0 until it is known

    using Self = ArenaPvpGameplayController;
    engine::ToObservers<&Self::DoShowStartGameIntro> ClientRpcStartGameIntro{this};
    engine::ToObservers<&Self::DoClientEndGame> ClientRpcEndGame{this};
    engine::ToObservers<&Self::DoClientStartGame> ClientRpcStartGame{this};
    engine::ToObservers<&Self::DoShowKillLog> ClientRpcShowKillLog{this};
    engine::ToObservers<&Self::DoUpdatePlayerCount> ObserverRpcUpdatePlayerCount{this};
    engine::ToObservers<&Self::OnFinishNotice> ObserverRpcPlayerHeroFinish{this};
    engine::ToServer<&Self::OnSpectatorRequest, engine::AnyClient> ServerRpcRequestSpectator{this};
    engine::ToOne<&Self::DoUpdateSpectatorCount> TargetRpcUpdateSpectatorCount{this};
    engine::ToOne<&Self::DoInspect> TargetRpcInspect{this};
    engine::ToOne<&Self::DoShowResult> TargetRpcShowResult{this};
    engine::ToOne<&Self::OnReceivedLocalPlayer> TargetRpcOnPlayerJoin{this};
    engine::ToServer<&Self::OnPlayerReadied, engine::AnyClient> ServerRpcRequestPlayerReady{this};
    engine::ToOne<&Self::DoSyncGameState> TargetRpcSyncGameState{this};
    engine::ToObservers<&Self::DoLearnFinalOrder> ObserverRpcFinalOrder{this};
};

/// What a seat's hero starts with: the backend's numbers, and the record's for what the backend doesn't know.
CharacterBaseStatData CreateOverrideStatData(const ArenaSolePlayerData& seat, const CharacterBaseStatData& recordStats);

} // namespace arena
