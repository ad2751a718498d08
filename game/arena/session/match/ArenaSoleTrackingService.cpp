/*
 * Turns the tracking events of a match into connected seconds and power-up counts for each user
 * id. `Track` hands an event to `TrackEvent`, which unpacks the payload and picks a handler, until
 * `StopTracking` shuts that gate. Connecting stamps the start of an interval and enters the user
 * in `connectedUsers`; `CloseConnection` adds the interval's length, either at the disconnect or
 * at the stop.
 */
#include "game/arena/session/match/ArenaSoleTrackingService.h"

#include "engine/core/Log.h"
#include "game/arena/core/ServiceLocator.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/core/time/ExtensionTime.h"

using engine::Log;

namespace arena {

void ArenaSoleTrackingService::TrackEvent(GameTrackingEvent event, const game::EventPayload& payload) {
    if (!isTracking) return;
    switch (event) {
    case GameTrackingEvent::PlayerConnect: return TrackConnect(payload.As<int>());
    case GameTrackingEvent::PlayerDisconnect: return TrackDisconnect(payload.As<int>());
    case GameTrackingEvent::PowerUpCollect: return TrackPowerUp(payload.As<const ArenaHero*>());
    default: return;
    }
}

void ArenaSoleTrackingService::TrackConnect(int userId) {
    PlayerTrackingData& record = userTrackDatas[userId];
    record.lastConnectTime = game::ExtensionTime::GetUtcNowTimestamp();
    connectedUsers.insert(userId);
    Log::Info("Track player connect: {} {}", record.lastConnectTime, record.connectedTime);
}

void ArenaSoleTrackingService::TrackDisconnect(int userId) {
    // Only an open connection can be closed: a repeated disconnect, or one without a connect,
    // would otherwise add time that was never spent.
    if (connectedUsers.erase(userId) == 0) return;
    const PlayerTrackingData& record = CloseConnection(userId, game::ExtensionTime::GetUtcNowTimestamp());
    Log::Info("Track player disconnect: {} {}", userId, record.connectedTime);
}

void ArenaSoleTrackingService::TrackPowerUp(const ArenaHero* hero) {
    if (!hero) return;
    const int userId = ServiceLocator::GetService<CoreEntityManager>()->GetPlayerId(hero);
    const int amount = ++userTrackDatas[userId].powerUpAmount;
    Log::Info("track powerup {} {}", userId, amount);
}

void ArenaSoleTrackingService::StopTracking() {
    isTracking = false;
    const std::int64_t now = game::ExtensionTime::GetUtcNowTimestamp();
    // The set is emptied as it is taken, so a second call adds nothing.
    for (int userId : std::exchange(connectedUsers, {})) CloseConnection(userId, now);
}

PlayerTrackingData& ArenaSoleTrackingService::CloseConnection(int userId, std::int64_t now) {
    PlayerTrackingData& record = userTrackDatas[userId];
    // Connections from 100 to 160 and from 200 to 230 add up to 90.
    record.connectedTime += now - record.lastConnectTime;
    return record;
}

} // namespace arena
