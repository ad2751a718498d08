#pragma once
#include "game/backend/models/ArenaModels.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

/// The player's way into an arena match, and what a match server asks and tells of it. Match servers show their own
/// key instead of a login.
class ArenaViewModel : public ViewModel<> {
public:
    using CancelToken = engine::CancelToken;
    template <class T = void>
    using Task = engine::Task<T>;

    /// A match to try a match server with, without tickets: its players and their tokens are files below
    /// "Others/FakeGameData". Only where the settings have `forceDev`.
    static constexpr std::string_view TEST_MATCH_ID = "TEST_ID";

    std::shared_ptr<ArenaTicketData> CurrentTicket; // as last fetched; none without one
    ArenaRoomConnectData roomConnectData;           // from entering a match until the lobby is back
    Task<ArenaConfigData> configData;               // the last fetch, to be awaited; cancelled before the first

    // The player
    void ClearTicket() { CurrentTicket = nullptr; }
    /// Does nothing while another call of it is under way, so it can be called again and again.
    Task<> FetchCurrentTicket();
    Task<std::shared_ptr<ArenaTicketData>> GetTicket(CancelToken cancel = {});
    Task<ArenaCreateTicketData> CreateTicket(std::int32_t heroId, std::int32_t weaponId, CancelToken cancel = {}) const;
    Task<> DeleteTicket(std::int32_t ticketId, CancelToken cancel = {});
    Task<ArenaConfigData> FetchArenaConfig();                            // into `configData`
    Task<> Refresh();                                                    // the same; a failure leaves it as it is
    Task<ArenaConfigData> GetArenaConfig(CancelToken cancel = {}) const; // keeps nothing
    /// None for the test match.
    Task<std::shared_ptr<ArenaRewardData>> GetMatchReward(std::string matchId, CancelToken cancel = {}) const;

    // The match server
    Task<ArenaMatchData> GetMatchInfo(std::string matchId, std::string apiKey, CancelToken cancel = {}) const;
    /// Whose token a player came with.
    Task<ArenaValidateData> Authenticate(std::string token, std::string matchId, std::string apiKey,
                                         CancelToken cancel = {}) const;
    Task<bool> PutUpdateUserScore(std::string matchId, std::int32_t userId, std::int32_t rank, std::string apiKey,
                                  CancelToken cancel = {}) const;
    /// The match is over, with this result.
    Task<bool> DeleteMatch(std::string matchId, std::string apiKey, engine::Json result, CancelToken cancel = {}) const;
    Task<> CloseMatch(std::string matchId, std::string apiKey, engine::Json result) const;

private:
    Task<std::shared_ptr<ArenaTicketData>> fetchingTicket;
};

} // namespace game
