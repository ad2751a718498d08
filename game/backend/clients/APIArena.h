#pragma once
#include "game/backend/clients/GameServerClient.h"

#include <cstdint>
#include <memory>
#include <string>

namespace game {

// ArenaModels.h
struct ArenaConfigData;
struct ArenaCreateTicketData;
struct ArenaMatchData;
struct ArenaRewardData;
struct ArenaTicketData;
struct ArenaValidateData;

/// The client of the arena's tickets and matches. Players ask as themselves; a match server shows its own key.
class APIArena : public GameServerClient {
public:
    // Players
    engine::Task<ArenaCreateTicketData> PostCreateTicket(std::int32_t heroId, std::int32_t weaponId,
                                                         engine::CancelToken cancel = {}) const;
    /// The player's ticket; none when there is no such thing.
    engine::Task<std::shared_ptr<ArenaTicketData>> GetTicketData(engine::CancelToken cancel = {}) const;
    engine::Task<bool> DeleteTicket(std::int32_t ticketId, engine::CancelToken cancel = {}) const;
    engine::Task<ArenaConfigData> GetArenaConfig(engine::CancelToken cancel = {}) const;
    engine::Task<ArenaRewardData> GetMatchReward(std::string matchId, engine::CancelToken cancel = {}) const;

    // Match servers
    engine::Task<ArenaMatchData> GetMatchData(std::string id, std::string apiKey,
                                              engine::CancelToken cancel = {}) const;
    /// Whose token a player came with. One that could not be a token is refused without a request.
    engine::Task<ArenaValidateData> ValidateUser(std::string accessToken, std::string gameId, std::string apiKey,
                                                 engine::CancelToken cancel = {}) const;
    /// The player is out of the match, with this rank if there is one.
    engine::Task<bool> PutUpdateUserScore(std::string matchId, std::int32_t userId, std::string apiKey,
                                          engine::CancelToken cancel = {}) const;
    engine::Task<bool> PutUpdateUserScore(std::string matchId, std::int32_t userId, std::int32_t rank,
                                          std::string apiKey, engine::CancelToken cancel = {}) const;
    /// The match is over, with this result.
    engine::Task<bool> DeleteMatch(std::string id, std::string apiKey, engine::Json data,
                                   engine::CancelToken cancel = {}) const;
};

} // namespace game
