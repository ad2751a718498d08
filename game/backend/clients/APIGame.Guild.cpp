#include "game/backend/clients/APIGame.h"
#include "game/backend/models/GuildModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

Task<std::shared_ptr<GameServerGuildInfo>> APIGame::GetGuildInfo(std::string guildId, CancelToken cancel) const {
    return Request<std::shared_ptr<GameServerGuildInfo>>(
        {.path = Path("v1/guild?guild_kovex_id={0}", guildId), .selectToken = "data", .cancel = cancel});
}

Task<std::vector<GuildMemberModelData>> APIGame::GetGuildMember(std::string guildId, bool isOfficePage,
                                                                CancelToken cancel) const {
    return Request<std::vector<GuildMemberModelData>>(
        {.path = Path("v1/guild/{0}/member?officer={1}", guildId, isOfficePage ? "True" : "False"),
         .selectToken = "data",
         .cancel = cancel});
}

Task<std::shared_ptr<GameServerGuildInfo>> APIGame::PostUpdateGuild(std::string guildId, std::string guildDescription,
                                                                    std::string guildSymbol, CancelToken cancel) const {
    return Request<std::shared_ptr<GameServerGuildInfo>>(
        {.path = Path("v1/guild/{0}/update-info", guildId),
         .selectToken = "data",
         .data = CreatePostBodyData({{"description", guildDescription}, {"guild_symbol", guildSymbol}}),
         .cancel = cancel,
         .sets = "guild"});
}

Task<std::shared_ptr<DonateResultData>> APIGame::PostDonateGuild(std::string guildId, std::string itemId,
                                                                 std::int32_t amount, CancelToken cancel) const {
    return Request<std::shared_ptr<DonateResultData>>(
        {.path = Path("v1/guild/{0}/donate", guildId),
         .selectToken = "data",
         .data = CreatePostBodyData({{"item_id", itemId}, {"amount", amount}}),
         .cancel = cancel});
}

Task<> APIGame::PostUpgradeGuildLevel(std::string guildId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = Path("v1/guild/{0}/level-up", guildId), .method = RequestVerb::Post, .cancel = cancel});
}

Task<std::shared_ptr<GuildGameConfigData>> APIGame::GetGuildGameConfig(std::string guildId, CancelToken cancel) const {
    return Request<std::shared_ptr<GuildGameConfigData>>(
        {.path = Path("v1/guild/{0}/game-config", guildId), .selectToken = "data", .cancel = cancel});
}

Task<std::shared_ptr<GuildMemberInfo>> APIGame::GetGuildMemberInfo(std::string guildId, std::int32_t userId,
                                                                   CancelToken cancel) const {
    return Request<std::shared_ptr<GuildMemberInfo>>(
        {.path = Path("v1/guild/{0}/member-info/{1}", guildId, userId), .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::PostKickGuildMember(std::string guildId, std::int32_t userId, std::string reason,
                                    CancelToken cancel) const {
    co_await RequestJObject({.path = Path("v1/guild/{0}/kick-member", guildId),
                             .data = CreatePostBodyData({{"member_id", userId}, {"reason", reason}}),
                             .cancel = cancel});
}

Task<std::shared_ptr<GuildJoinRequestData>>
APIGame::GetGuildJoinRequests(std::string guildId, std::int32_t page, std::int32_t limit, CancelToken cancel) const {
    return Request<std::shared_ptr<GuildJoinRequestData>>(
        {.path = Path("v1/guild/{0}/list-request-join-guild?page={1}&limit={2}", guildId, page, limit),
         .selectToken = "data",
         .cancel = cancel});
}

Task<> APIGame::PostApproveJoinRequest(std::string guildId, std::int32_t memberId, CancelToken cancel) const {
    co_await RequestJObject({.path = Path("v1/guild/{0}/accept-join/{1}", guildId, memberId),
                             .method = RequestVerb::Post,
                             .cancel = cancel});
}

Task<> APIGame::PostRejectJoinRequest(std::string guildId, std::int32_t memberId, CancelToken cancel) const {
    co_await RequestJObject({.path = Path("v1/guild/{0}/reject-join/{1}", guildId, memberId),
                             .method = RequestVerb::Post,
                             .cancel = cancel});
}

Task<std::shared_ptr<UserGuildJoinRequestStatus>> APIGame::GetUserGuildJoinRequestStatus(std::string guildId,
                                                                                         CancelToken cancel) const {
    return Request<std::shared_ptr<UserGuildJoinRequestStatus>>(
        {.path = Path("v1/guild/{0}/request-join-status", guildId), .selectToken = "data", .cancel = cancel});
}

Task<std::shared_ptr<GuildBossData>> APIGame::GetGuildBosses(std::string guildId, CancelToken cancel) const {
    return Request<std::shared_ptr<GuildBossData>>(
        {.path = Path("v1/guild/{0}/boss", guildId), .selectToken = "data", .cancel = cancel});
}

Task<std::shared_ptr<GuildBossLeaderboardData>>
APIGame::GetGuildBossLeaderboard(std::string guildId, std::int32_t dungeonId, CancelToken cancel) const {
    return Request<std::shared_ptr<GuildBossLeaderboardData>>(
        {.path = Path("v1/guild/{0}/boss-leaderboard?dungeon_id={1}", guildId, dungeonId),
         .selectToken = "data",
         .cancel = cancel});
}

Task<std::vector<GuildQuestData>> APIGame::GetGuildQuestData(std::string guildId, CancelToken cancel) const {
    return Request<std::vector<GuildQuestData>>(
        {.path = Path("v1/guild/{0}/quests/today", guildId), .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::PostClaimGuildQuest(std::string guildId, std::string questId, CancelToken cancel) const {
    co_await RequestJObject({.path = Path("v1/guild/{0}/quests/claim-reward", guildId),
                             .data = CreatePostBodyData({{"quest_id", questId}}),
                             .cancel = cancel});
}

Task<std::vector<GuildSeasonDataModel>> APIGame::GetListGuildSeason(std::string guildId) const {
    return Request<std::vector<GuildSeasonDataModel>>(
        {.path = Path("v1/guild/{0}/guild-season", guildId), .selectToken = "data"});
}

// A season ranks the members of all guilds, so its path names none.
Task<std::shared_ptr<ActivityData>> APIGame::GetGuildLeaderboard(std::int32_t season_id, std::string leaderboard_name,
                                                                 std::int32_t offset, std::int32_t limit,
                                                                 CancelToken cancel) const {
    return Request<std::shared_ptr<ActivityData>>(
        {.path = Path("v1/guild/0/leaderboard?season_id={0}&leaderboard_name={1}&offset={2}&limit={3}", season_id,
                      leaderboard_name, offset, limit),
         .selectToken = "data",
         .cancel = cancel});
}

} // namespace game
