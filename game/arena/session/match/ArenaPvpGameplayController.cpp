/*
 * Runs the match on the server as a state machine, from the seating of the players to the result.
 * `StartGame` fills `gameplayData`, enters the first state and then just waits for an ended one.
 * Meanwhile the countdowns in `OnFrame`, the players' ready messages and the deciding death move
 * `currentState` forward. An ended state is final, because `ChangeState` does nothing once it is
 * reached. The scores listen from before the first state until the end, and the result is read
 * from them.
 */
#include "game/arena/session/match/ArenaPvpGameplayController.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/network/Network.h"
#include "game/arena/core/ServiceLocator.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/arena/session/match/PlayersScoreData.h"
#include "game/core/time/ExtensionTime.h"

#include <algorithm>

using namespace engine;

namespace arena {
namespace {

constexpr float introSeconds = 6;
constexpr float introSecondsWithBetting = 10;
constexpr double secondsAfterIntro = 0.2;   // until play begins
constexpr double secondsAfterDecision = 10; // for which the match plays on

/// Counts this frame off the timer; true in the frame in which it reaches 0.
bool RunsOut(float& secondsLeft) {
    // A timer at 0 is not running, so it fires once and one that starts at 0 never does. With 0.01
    // left and a frame of 0.016 it stops at exactly 0 and returns true; the next frame returns
    // false.
    if (secondsLeft == 0) return false;
    secondsLeft = std::max(secondsLeft - Time::Delta(), 0.0f);
    return secondsLeft == 0;
}

} // namespace

CoreEntityManager& ArenaPvpGameplayController::EntityManager() {
    return *Ref(ServiceLocator::GetService<CoreEntityManager>()); // a client's server may have despawned it
}

PlayersScoreData& ArenaPvpGameplayController::Scores() {
    return *ServiceLocator::GetService<PlayersScoreData>();
}

void ArenaPvpGameplayController::RegisterListeners() {
    CoreGameplayGameController::RegisterListeners();
    Listen(PvpGameplayEventID::ForceShowResult, this, &Self::OnForceShowResult);
}

// Mirrors `RegisterListeners`: what is added there has to be taken off here with the same
// arguments.
void ArenaPvpGameplayController::RemoveListeners() {
    CoreGameplayGameController::RemoveListeners();
    StopListening(PvpGameplayEventID::ForceShowResult, this, &Self::OnForceShowResult);
}

// From the start to the result

Task<std::shared_ptr<IGameResult>> ArenaPvpGameplayController::StartGame(std::shared_ptr<IGameData> data) {
    // Comes before the heroes are created, so the scores miss no event posted during the setup.
    Scores().StartListening();
    // The cast to a reference throws `std::bad_cast` if the data belongs to another mode.
    PrepareGameplayData(dynamic_cast<const ArenaSoleGameData&>(*data));
    // Returns with the state already at `WaitForPlayer`, or at `BeginPlay` if nobody has to be
    // waited for.
    ChangeState(GameState::Initialize);
    co_await Until([this] { return HasEnded(); });
    Scores().StopListening();
    co_return CalculateGameResult();
}

void ArenaPvpGameplayController::ForceStop() {
    // Sets the state directly, since `ChangeState` would start the announcement and the ten
    // seconds of further play. The wait in `StartGame` ends by this alone.
    if (!HasEnded()) currentState = GameState::FailedEnded;
}

bool ArenaPvpGameplayController::HasEnded() const {
    return currentState == GameState::SuccessfulEnded || currentState == GameState::FailedEnded;
}

void ArenaPvpGameplayController::PrepareGameplayData(const ArenaSoleGameData& match) {
    // Replaces the whole record, so no seat of an earlier match remains.
    gameplayData = {.gameId = match.id};
    for (const game::ArenaMatchPlayerData& row : match.players) {
        // A second row would overwrite the seat in `players` but stand twice in `userIds`, and
        // ranks are counted from the size of the one and the entries of the other.
        if (gameplayData.SeatOf(row.user_id))
            throw std::invalid_argument(fmt::format("user {} has two seats", row.user_id));
        gameplayData.userIds.push_back(row.user_id);
        gameplayData.players[row.user_id] = {.name = row.GetName(),
                                             .hero = row.hero,
                                             .weapon = row.weapon,
                                             .isBot = row.bot,
                                             .skinId = row.hero_skin,
                                             .skillHaste = row.skill_haste};
    }
}

std::shared_ptr<ArenaPvpGameResult> ArenaPvpGameplayController::CalculateGameResult() const {
    auto result = std::make_shared<ArenaPvpGameResult>();
    const PlayersScoreData::Scores& scores = Scores().GetScoresData();
    // After a forced stop the living are not listed, and the best positions stay free.
    auto position = static_cast<int>(std::ssize(gameplayData.players) - std::ssize(Scores().playerPositions));
    // Goes from the last to finish to the first, so the winner of a full match gets position 1. If
    // 2 of 6 had finished at a forced stop, counting starts from 4 and they get 5 and 6.
    for (int userId : std::views::reverse(Scores().playerPositions)) {
        const auto found = scores.find(userId);
        // A finisher without an entry in the scores still gets a row, with default values.
        const PlayerScoreInfo score = found == scores.end() ? PlayerScoreInfo{} : found->second;
        result->stats.push_back({.user_id = userId,
                                 .position = ++position,
                                 .connectedTime = score.connectedTime,
                                 .kills = score.kills,
                                 .powerUpCollected = score.powerUpAmount});
    }
    return result;
}

// States

void ArenaPvpGameplayController::ChangeState(GameState state) {
    // Keeps a task that was still waiting, such as `DoStartPlayingState`, from reviving a match
    // that was stopped meanwhile.
    if (HasEnded()) return;
    switch (state) {
    case GameState::Neutral: return;
    case GameState::Initialize: return InitializeGame();
    case GameState::WaitForPlayer: return StartWaitingForPlayers();
    case GameState::BeginPlay: return StartGameIntro();
    case GameState::Playing: return StartPlayGame();
    case GameState::SuccessfulEnded:
    // `currentState` doesn't change yet: `ChangeToEnd` sets it after its delay, and `HasEnded`
    // stays false until then.
    case GameState::FailedEnded: return Start(ChangeToEnd(state));
    }
}

void ArenaPvpGameplayController::InitializeGame() {
    Log::Info("initialize game");
    currentState = GameState::Initialize;
    // Has to come before the heroes, which take their spawn points from the same map controller.
    mapController->InitializeLevel();
    InitializeGameHeroes();
    // As a managed entity the dead zone is activated and refreshed together with the heroes.
    AddEntityToManager(*deadZoneEntity);
    StartWaitingForPlayers();
}

// Bots have no connection, so the waiting compares against this count and not against all seats.
std::ptrdiff_t ArenaPvpGameplayController::HumanSeats() const {
    return std::ranges::count(std::views::values(gameplayData.players), false, &ArenaSolePlayerData::isBot);
}

void ArenaPvpGameplayController::StartWaitingForPlayers() {
    waitForPlayersTime = Const::WAIT_FOR_PLAYER_CONNECT_TIME;
    currentState = GameState::WaitForPlayer;
    Log::Info("start waiting for players");
    // If all humans are connected by now, their ready messages aren't awaited. With bots alone
    // both counts are 0 and the intro starts at once.
    if (std::ranges::ssize(playerManager->GetCurrentPlayers()) == HumanSeats()) StartGameIntro();
}

void ArenaPvpGameplayController::OnPlayerReadied(Ref<ArenaNetworkPlayer> player) {
    // Any client may call this, so the sender has to own the player it reports as ready.
    if (!player || player->Owner() != network->Sender()) return;
    Log::Debug("receive player ready");
    // A set, so a player who reports twice, perhaps after reconnecting, counts once.
    readiedPlayers.insert(player->PlayerID);
    if (currentState == GameState::WaitForPlayer) {
        if (std::ssize(readiedPlayers) == HumanSeats()) StartGameIntro();
    } else if (currentState == GameState::BeginPlay || currentState == GameState::Playing) {
        // Who gets ready after the intro has begun missed its broadcast, and receives a snapshot
        // instead.
        SyncGameState(player->Owner());
    } else if (HasEnded()) {
        SendResult(player->Owner());
    }
}

void ArenaPvpGameplayController::SyncGameState(ConnectionId connection) {
    // The countdown is what was left at `serverSyncTime`. The finished players are listed with the
    // first one out in front, the reverse of `FinalOrder`.
    TargetRpcSyncGameState(connection, {.currentState = GetCurrentState(),
                                        .currentStartCountdown = currentStartCountdown,
                                        .serverSyncTime = game::ExtensionTime::GetUtcNowTimestamp(),
                                        .remainAliveZumbo = static_cast<int>(GetRemainPlayers().size()),
                                        .currentGameDuration = currentGameDuration,
                                        .finishedPlayers = Scores().playerPositions});
}

void ArenaPvpGameplayController::StartGameIntro() {
    Log::Info("Game intro ");
    currentStartCountdown = gameplayData.HasBetting() ? introSecondsWithBetting : introSeconds;
    // Leaving `WaitForPlayer` also prevents a second intro, as the ready messages and the wait
    // timer start one only in that state.
    currentState = GameState::BeginPlay;
    ClientRpcStartGameIntro(currentStartCountdown, game::ExtensionTime::GetUtcNowTimestamp());
}

Task<> ArenaPvpGameplayController::DoStartPlayingState() {
    co_await Delay(secondsAfterIntro);
    // The state was still `BeginPlay` during the pause, but the countdown at 0 doesn't fire again,
    // so this runs once.
    ChangeState(GameState::Playing);
}

void ArenaPvpGameplayController::StartPlayGame() {
    Log::Info("Game started");
    currentState = GameState::Playing;
    // Loops over a copy, so that activating an entity may add or remove others without breaking
    // the iteration. References that have become empty are skipped.
    for (const Ref<ArenaEntity>& entity : std::vector(EntityManager().GetEntities())) {
        if (entity) entity->SetActivated(true);
    }
    ClientRpcStartGame();
}

Task<> ArenaPvpGameplayController::ChangeToEnd(GameState state) {
    Log::Info("Game ended");
    // Runs beside the delay. It waits at most 5 seconds for the rank reports, so the clients hear
    // of the end before the 10 seconds are over.
    Start(AnnounceEnd());
    co_await Delay(secondsAfterDecision);
    // A forced stop during the delay has already set `FailedEnded`, and that stands.
    if (!HasEnded()) currentState = state;
    SetGameEnd();
}

// Frames

void ArenaPvpGameplayController::OnFrame() {
    // The same object lives on the clients, where the states come from the server and must not be
    // advanced.
    if (!IsServer()) return;
    if (currentState == GameState::WaitForPlayer) {
        if (RunsOut(waitForPlayersTime)) StartGameIntro();
    } else if (currentState == GameState::BeginPlay) {
        if (RunsOut(currentStartCountdown)) Start(DoStartPlayingState());
    } else if (currentState == GameState::Playing) {
        // Before the refresh, so an unheard hero doesn't take another step on old input in this
        // frame.
        StopUnheardHeroes();
        EntityManager().RefreshEntities(Time::Delta());
    }
}

void ArenaPvpGameplayController::OnLateFrame() {
    if (IsServer() && currentState == GameState::Playing) EntityManager().LateRefreshEntities(Time::Delta());
}

// Entities

void ArenaPvpGameplayController::AddEntityToManager(ArenaEntity& entity) {
    CoreGameplayGameController::AddEntityToManager(entity);
    // The searches below ask this manager, so an entity passed to the base class alone would not
    // be found by them.
    EntityManager().AddEntity(entity);
}

ArenaEntity* ArenaPvpGameplayController::FindNearestEntity(const glm::vec3& position, const EntityFilter& fits) const {
    return EntityManager().FindNearestEntity(position, fits);
}

std::vector<ArenaEntity*> ArenaPvpGameplayController::FilterEntity(const EntityFilter& fits) const {
    return EntityManager().FilterEntity(fits);
}

std::vector<ArenaCharacter*> ArenaPvpGameplayController::GetRemainPlayers() const {
    std::vector<ArenaCharacter*> alive;
    // Goes by heroes and not by connections: a player who has left counts until the hero dies.
    for (const auto& [userId, hero] : EntityManager().UserHeroes) {
        if (hero && !hero->IsDead()) alive.push_back(hero.Get());
    }
    return alive;
}

} // namespace arena
