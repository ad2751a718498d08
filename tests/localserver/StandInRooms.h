#pragma once
#include "game/flow/MatchServer.h"
#include "localserver/Rooms.h"

/// Rooms in which nothing is played, for tests that speak as the match server themselves. One never listens unless the
/// test gives it an address.
struct StandInRooms final : localserver::Rooms {
    void Open(const game::MatchServerSettings& settings) override { running[settings.matchId] = addressOfNew; }
    Addresses Running() override { return running; }

    Addresses running;
    std::optional<engine::ServerAddress> addressOfNew;
};
