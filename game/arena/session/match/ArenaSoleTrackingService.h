#pragma once
#include "engine/data/OrderedMap.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/core/events/EventPayload.h"

#include <set>

namespace arena {

class ArenaHero;

struct PlayerTrackingData {
    int id = 0;                       // not filled
    std::int64_t lastConnectTime = 0; // Unix seconds
    std::int64_t connectedTime = 0;   // seconds
    int powerUpAmount = 0;
};

/// How long each player of one match was connected, and how many power-ups each took. Its holder feeds it the events;
/// today's match counts with `PlayersScoreData` instead.
class ArenaSoleTrackingService {
public:
    using Records = engine::OrderedMap<int, PlayerTrackingData>;

    /// Takes the payloads of the bus. Events of other enumerations, kills and finishes are ignored.
    template <class Event, class Payload>
    void Track(Event eventName, const Payload& payload) {
        if constexpr (std::is_same_v<Event, GameTrackingEvent>) TrackEvent(eventName, game::EventPayload(payload));
    }
    /// Counts the connections that are still open. Later events are ignored.
    void StopTracking();
    /// By user id.
    const Records& GetTrackData() const { return userTrackDatas; }

private:
    void TrackEvent(GameTrackingEvent event, const game::EventPayload& payload);
    void TrackConnect(int userId);
    void TrackDisconnect(int userId);
    void TrackPowerUp(const ArenaHero* hero);
    PlayerTrackingData& CloseConnection(int userId, std::int64_t now);

    Records userTrackDatas;
    std::set<int> connectedUsers;
    bool isTracking = true;
};

} // namespace arena
