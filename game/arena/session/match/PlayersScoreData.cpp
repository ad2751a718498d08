/*
 * Keeps a score record for each user id, fed by the tracking events, and a separate list of
 * finishers. `StartListening` subscribes the handlers and `StopListening` takes the same ones
 * away. In between, the counting handlers reach their record through `ScoreOf`, while a finish
 * only extends `playerPositions`. Connected time grows at a disconnect, by the seconds since the
 * last connect.
 */
#include "game/arena/session/match/PlayersScoreData.h"

#include "engine/core/Log.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/core/ServiceLocator.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/core/time/ExtensionTime.h"

using engine::Log;

namespace arena {

// Each pair of event and handler added here needs its counterpart in `StopListening`, or it stays
// subscribed.
void PlayersScoreData::StartListening() {
    Listen(GameTrackingEvent::PowerUpCollect, this, &PlayersScoreData::OnPowerUpCollect);
    Listen(GameTrackingEvent::PlayerConnect, this, &PlayersScoreData::OnPlayerConnect);
    Listen(GameTrackingEvent::PlayerDisconnect, this, &PlayersScoreData::OnPlayerDisconnect);
    Listen(GameTrackingEvent::PlayerKill, this, &PlayersScoreData::OnPlayerKill);
    Listen(GameTrackingEvent::PlayerFinish, this, &PlayersScoreData::OnPlayerFinish);
}

void PlayersScoreData::StopListening() {
    // The namespace is spelled out because the member of the same name takes no arguments and
    // hides the free function.
    arena::StopListening(GameTrackingEvent::PowerUpCollect, this, &PlayersScoreData::OnPowerUpCollect);
    arena::StopListening(GameTrackingEvent::PlayerConnect, this, &PlayersScoreData::OnPlayerConnect);
    arena::StopListening(GameTrackingEvent::PlayerDisconnect, this, &PlayersScoreData::OnPlayerDisconnect);
    arena::StopListening(GameTrackingEvent::PlayerKill, this, &PlayersScoreData::OnPlayerKill);
    arena::StopListening(GameTrackingEvent::PlayerFinish, this, &PlayersScoreData::OnPlayerFinish);
}

PlayerScoreInfo& PlayersScoreData::ScoreOf(int userId) {
    // Indexing creates the record of a new user, whose `userId` would otherwise stay 0.
    PlayerScoreInfo& score = playerScore[userId];
    score.userId = userId;
    return score;
}

void PlayersScoreData::OnPowerUpCollect(ArenaEntity* hero) {
    if (!hero) return;
    PlayerScoreInfo& score = ScoreOf(ServiceLocator::GetService<CoreEntityManager>()->GetPlayerId(hero));
    ++score.powerUpAmount;
    Log::Info("Track player power up {} {}", score.userId, score.powerUpAmount);
}

void PlayersScoreData::OnPlayerConnect(int userId) {
    PlayerScoreInfo& score = ScoreOf(userId);
    score.lastConnectTime = game::ExtensionTime::GetUtcNowTimestamp();
    Log::Info("Track player connect: {} {}", score.lastConnectTime, score.connectedTime);
}

void PlayersScoreData::OnPlayerDisconnect(int userId) {
    // `ScoreOf` would create a record here, and its `lastConnectTime` of 0 would count the whole
    // Unix time as connected.
    if (!playerScore.contains(userId)) return;
    PlayerScoreInfo& score = ScoreOf(userId);
    score.connectedTime += game::ExtensionTime::GetUtcNowTimestamp() - score.lastConnectTime;
    Log::Info("Track player disconnect: {} {}", userId, score.connectedTime);
}

void PlayersScoreData::OnPlayerKill(int userId) {
    ++ScoreOf(userId).kills;
    Log::Info("Track player kill {}", userId);
}

void PlayersScoreData::OnPlayerFinish(int userId) {
    Log::Info("Track player finish {}", userId);
    // Nothing looks for an earlier entry, so a user's finish must be sent once. It creates no
    // score record either.
    playerPositions.push_back(userId);
}

} // namespace arena
