#pragma once
#include "engine/core/Watched.h"
#include "engine/data/OrderedMap.h"

namespace arena {

class ArenaEntity;

struct PlayerScoreInfo {
    int userId = 0;
    std::int64_t lastConnectTime = 0; // Unix seconds
    std::int64_t connectedTime = 0;   // seconds, of the connections that have ended
    int powerUpAmount = 0;
    int kills = 0;
};

/// On the server: counts what `GameTrackingEvent` tells of each player. The registry holds one for each match.
class PlayersScoreData final : public engine::Watched {
public:
    using Scores = engine::OrderedMap<int, PlayerScoreInfo>;

    std::vector<int> playerPositions; // user ids, the first one out first

    void StartListening();
    void StopListening();
    /// By user id; -1 collects what no player has done.
    const Scores& GetScoresData() const { return playerScore; }

private:
    PlayerScoreInfo& ScoreOf(int userId);
    void OnPowerUpCollect(ArenaEntity* hero);
    void OnPlayerConnect(int userId);
    void OnPlayerDisconnect(int userId);
    void OnPlayerKill(int userId);
    void OnPlayerFinish(int userId);

    Scores playerScore;
};

} // namespace arena
