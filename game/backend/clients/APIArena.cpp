#include "game/backend/clients/APIArena.h"

#include "game/backend/models/ArenaModels.h"

#include <algorithm>

namespace game {

using engine::CancelToken;
using engine::HttpHeaders;
using engine::Json;
using engine::Task;

static constexpr const char* serverKeyHeader = "ZUMBO-GAME-API-KEY";

Task<ArenaCreateTicketData> APIArena::PostCreateTicket(std::int32_t heroId, std::int32_t weaponId,
                                                       CancelToken cancel) const {
    return RequestRequired<ArenaCreateTicketData>(
        {.path = "v1/pvp/ticket",
         .selectToken = "data",
         .data = CreatePostBodyData({{"hero_id", heroId}, {"weapon_id", weaponId}}),
         .cancel = cancel,
         .sets = "arena ticket"});
}

Task<std::shared_ptr<ArenaTicketData>> APIArena::GetTicketData(CancelToken cancel) const {
    return Request<std::shared_ptr<ArenaTicketData>>(
        {.path = "v1/pvp/ticket", .selectToken = "data", .cancel = cancel});
}

Task<bool> APIArena::DeleteTicket(std::int32_t ticketId, CancelToken cancel) const {
    return Request<bool>({.path = Path("v1/pvp/ticket/{0}", ticketId),
                          .selectToken = "status",
                          .method = RequestVerb::Delete,
                          .cancel = cancel,
                          .sets = "arena ticket"});
}

Task<ArenaConfigData> APIArena::GetArenaConfig(CancelToken cancel) const {
    return Request<ArenaConfigData>({.path = "v1/pvp/config", .selectToken = "data", .cancel = cancel});
}

Task<ArenaRewardData> APIArena::GetMatchReward(std::string matchId, CancelToken cancel) const {
    return Request<ArenaRewardData>(
        {.path = Path("v1/pvp/match/{0}/reward", matchId), .selectToken = "data", .cancel = cancel});
}

Task<ArenaMatchData> APIArena::GetMatchData(std::string id, std::string apiKey, CancelToken cancel) const {
    return RequestRequired<ArenaMatchData>({.path = Path("v1/pvp/match/{0}", id),
                                            .selectToken = "data",
                                            .headers = HttpHeaders{{serverKeyHeader, apiKey}},
                                            .cancel = cancel});
}

static bool CouldBeToken(const std::string& text) {
    return std::none_of(text.begin(), text.end(), [](unsigned char c) { return c < ' ' || c == 127; });
}

Task<ArenaValidateData> APIArena::ValidateUser(std::string accessToken, std::string gameId, std::string apiKey,
                                               CancelToken cancel) const {
    if (!CouldBeToken(accessToken)) co_return ArenaValidateData{.valid = false};
    co_return co_await Request<ArenaValidateData>(
        {.path = Path("v1/pvp/match/{0}/valid", gameId),
         .selectToken = "data",
         .headers = HttpHeaders{{"Authorization", accessToken}, {serverKeyHeader, apiKey}},
         .cancel = cancel});
}

static ApiCall ReportPlayer(const std::string& matchId, std::int32_t userId, const std::string& apiKey,
                            CancelToken cancel) {
    return {.path = API::Path("v1/pvp/match/{0}/user-end-game/{1}", matchId, userId),
            .selectToken = "status",
            .method = RequestVerb::Put,
            .headers = HttpHeaders{{serverKeyHeader, apiKey}},
            .cancel = std::move(cancel)};
}

Task<bool> APIArena::PutUpdateUserScore(std::string matchId, std::int32_t userId, std::string apiKey,
                                        CancelToken cancel) const {
    return Request<bool>(ReportPlayer(matchId, userId, apiKey, cancel));
}

Task<bool> APIArena::PutUpdateUserScore(std::string matchId, std::int32_t userId, std::int32_t rank, std::string apiKey,
                                        CancelToken cancel) const {
    ApiCall report = ReportPlayer(matchId, userId, apiKey, cancel);
    report.data = CreatePostBodyData({{"rank", rank}});
    return Request<bool>(std::move(report));
}

Task<bool> APIArena::DeleteMatch(std::string id, std::string apiKey, Json data, CancelToken cancel) const {
    return Request<bool>({.path = Path("v1/pvp/end-match/{0}", id),
                          .selectToken = "status",
                          .data = std::move(data),
                          .method = RequestVerb::Post,
                          .headers = HttpHeaders{{serverKeyHeader, apiKey}},
                          .cancel = cancel});
}

} // namespace game
