#pragma once
#include "engine/data/OrderedMap.h"
#include "game/arena/session/core/GameController.h"
#include "game/backend/models/ArenaModels.h"

namespace arena {

/// The backend's description of a free-for-all match. Only `id`, `mode`, `is_over` and `players` are filled.
struct ArenaSoleGameData final : game::ArenaMatchData, IGameData {
    std::string GameId() const override { return id; }
};

/// One seat of a match.
struct ArenaSolePlayerData {
    std::string name;
    game::MatchPlayerHeroData hero;
    game::MatchPlayerWeaponData weapon;
    float bettingAmount = 0;
    bool isBot = false;
    std::int32_t skinId = 0;
    float skillHaste = 0; // percent of a skill's rest that is saved; stays on the server
    REFLECT(ArenaSolePlayerData, name, hero, weapon, bettingAmount, isBot, skinId)
};

/// The set-up of a match: the server builds it once, and sends it to everybody who joins.
struct ArenaSoleGameplayData {
    std::string gameId;
    std::optional<std::vector<float>> bettingRewards; // by rank; no match has any so far
    std::vector<std::int32_t> userIds;
    engine::OrderedMap<std::int32_t, ArenaSolePlayerData> players; // by user id
    REFLECT(ArenaSoleGameplayData, gameId, bettingRewards, userIds, players)

    bool HasBetting() const { return bettingRewards && !bettingRewards->empty(); }
    /// Null for a user without one.
    const ArenaSolePlayerData* SeatOf(int userId) const;

    /// On the wire it is an object graph behind its length.
    void WriteTo(engine::WireWriter& writer) const;
    void ReadFrom(engine::WireReader& reader);
};

enum class GameState : std::int32_t {
    FailedEnded = -1,
    Neutral,
    SuccessfulEnded,
    Initialize,
    WaitForPlayer,
    BeginPlay, // the intro counts down
    Playing,
};

/// How the match stands, for a client that gets ready after the intro has begun.
struct GameControllerSyncData {
    std::int32_t currentState = 0;   // a `GameState`
    float currentStartCountdown = 0; // seconds; travels as whole milliseconds
    std::int64_t serverSyncTime = 0; // Unix seconds; travels as a double
    std::int32_t remainAliveZumbo = 0;
    std::int32_t currentGameDuration = 0;
    std::vector<std::int32_t> finishedPlayers; // user ids, the first one out first

    void WriteTo(engine::WireWriter& writer) const;
    void ReadFrom(engine::WireReader& reader);
};

/// What the backend is told at the end of the match.
struct ArenaPvpGameResult final : IGameResult {
    std::vector<game::ArenaSoleGameUserResult> stats;
    REFLECT(ArenaPvpGameResult, stats)
};

} // namespace arena
