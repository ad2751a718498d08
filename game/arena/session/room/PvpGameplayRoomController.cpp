/*
 * Runs one match on the server with the help of the backend. `PrepareRoom` registers the services
 * and waits for the UI; `GameLoop` reads the match, plays it and hands its result to a report that
 * may outlast the room. Setting `gameData` is the turning point: token checks wait for it, and a
 * forced stop reaches the game controller only after it.
 */
#include "game/arena/session/room/PvpGameplayRoomController.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/arena/session/match/MatchRecords.h"
#include "game/arena/session/match/PlayersScoreData.h"
#include "game/arena/world/powerups/PowerUpCreator.h"
#include "game/backend/core/APIManager.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"

using namespace engine;

namespace arena {
namespace {

constexpr int reportTries = 8;           // with the pauses between them, a minute in all
constexpr double firstReportPause = 0.5; // seconds; each further one is twice as long
constexpr double secondsAfterResult = 5; // until the room stops

const game::ArenaViewModel& ArenaBackend() {
    return *game::APIManager::Data().ArenaViewModel;
}

} // namespace

Task<> PvpGameplayRoomController::StartRoom(std::string matchId, ListenOptions listen) {
    // Kept before the base starts the room, because the token checks name the match by it.
    gameId = matchId;
    return ArenaRoomController::StartRoom(std::move(matchId), std::move(listen));
}

Task<> PvpGameplayRoomController::PrepareRoom() {
    RegisterCreators();
    ServiceLocator::Register(std::make_shared<PowerUpCreator>());
    ServiceLocator::Register(std::make_shared<PlayersScoreData>());
    ServiceLocator::Register(FindFirst<CoreEntityManager>(true));
    if (!uiManager) uiManager = FindFirst<PvpGameplayUIManager>();
    if (uiManager && !uiManager->IsInitialized()) {
        uiManager->Initialize();
        co_await Until([this] { return uiManager->IsInitialized(); });
    }
    co_await ArenaRoomController::PrepareRoom();
}

Task<> PvpGameplayRoomController::GameLoop(std::string matchId) {
    std::shared_ptr<IGameData> match = co_await GetGameData(std::move(matchId));
    // A stop during the request could only set the flag, as `gameData` was still empty. Nothing
    // may be awaited between this test and the assignment, or a stop could slip in unseen.
    if (isForcedToStop) throw std::runtime_error("the room was stopped before its match began");
    gameData = match;
    std::shared_ptr<IGameResult> result = co_await gameController->StartGame(gameData);
    // Not awaited: the tries may go on for a minute, while the room stops after 5 seconds.
    // `SubmitGameData` is static and holds its own arguments, so it needs nothing of the room. A
    // result of another type throws `std::bad_cast`.
    report = SubmitGameData(gameData->GameId(), Json::From(dynamic_cast<ArenaPvpGameResult&>(*result)), reportTries);
    co_await Delay(secondsAfterResult);
}

void PvpGameplayRoomController::ForceStop() {
    isForcedToStop = true;
    if (gameData) gameController->ForceStop();
}

void PvpGameplayRoomController::StopRoom() {
    ArenaRoomController::StopRoom();
    Log::Info("Close match called {}", gameId);
}

Task<std::shared_ptr<IGameData>> PvpGameplayRoomController::GetGameData(std::string matchId) {
    try {
        game::ArenaMatchData answer = co_await ArenaBackend().GetMatchInfo(matchId, *ArenaRoomDeployData::serverApiKey);
        auto match = std::make_shared<ArenaSoleGameData>();
        match->id = std::move(answer.id);
        match->mode = std::move(answer.mode);
        match->is_over = answer.is_over;
        match->players = std::move(answer.players);
        co_return match;
    } catch (const std::exception& failure) {
        // A cancelled request isn't logged as an error, but it still ends the loop like any other
        // failure.
        if (!WasCancelled(failure)) Log::Error("The match can't be read: {}", failure.what());
        throw;
    }
}

// With 8 tries the pauses are 0.5, 1, 2, 4, 8, 16 and 32 seconds, 63.5 in all. With no tries it
// returns false at once.
Task<bool> PvpGameplayRoomController::SubmitGameData(std::string matchId, Json result, int tries) {
    for (double pause = firstReportPause; tries > 0; pause *= 2) {
        try {
            co_await ArenaBackend().CloseMatch(matchId, *ArenaRoomDeployData::serverApiKey, result);
            co_return true;
        } catch (const std::exception& failure) {
            if (WasCancelled(failure)) throw;
            Log::Error("The result was not taken: {}", failure.what());
        }
        // Stands outside the handler, since C++ allows no `co_await` in a catch block. The last
        // try has no pause after it.
        if (--tries > 0) co_await Delay(pause);
    }
    co_return false;
}

// A failure isn't caught here: `DefaultRoomAuthenticator` logs it and refuses the connection.
Task<AuthenticatorExecuteResult> PvpGameplayRoomController::ValidateToken(std::string token) {
    if (!gameData) co_await Until([this] { return gameData != nullptr; });
    Log::Info("Validating a token");
    game::ArenaValidateData answer =
        co_await ArenaBackend().Authenticate(std::move(token), gameId, *ArenaRoomDeployData::serverApiKey);
    co_return AuthenticatorExecuteResult{.result = answer.valid, .userId = answer.user_id};
}

} // namespace arena
