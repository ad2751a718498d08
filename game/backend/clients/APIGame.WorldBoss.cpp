#include "game/backend/clients/APIGame.h"
#include "game/backend/models/WorldBossModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

Task<WorldBossSeasonModel> APIGame::GetWorldBossSeason(CancelToken cancel) const {
    return Request<WorldBossSeasonModel>({.path = "v2/world-boss/season", .selectToken = "data", .cancel = cancel});
}

Task<std::shared_ptr<WorldBossListModel>> APIGame::GetListWorldBosses(std::string seasonCode,
                                                                      CancelToken cancel) const {
    return Request<std::shared_ptr<WorldBossListModel>>(
        {.path = Path("v2/world-boss/list/{0}", seasonCode), .selectToken = "data", .cancel = cancel});
}

Task<WorldBossGameModel> APIGame::PostNewWorldBossGame(std::string seasonCode, std::int32_t bossId,
                                                       CancelToken cancel) const {
    return RequestRequired<WorldBossGameModel>({.path = "v2/world-boss/new-game",
                                                .selectToken = "data",
                                                .data = CreatePostBodyData({{"code", seasonCode}, {"boss_id", bossId}}),
                                                .cancel = cancel});
}

Task<WorldBossGameModel> APIGame::PostEndWorldBossGame(std::int32_t gameId, std::int32_t damage, std::int32_t heroId,
                                                       CancelToken cancel) const {
    std::string sign = SignReport(fmt::format("end-game-world-boss:{}:{}", gameId, damage));
    return Request<WorldBossGameModel>(
        {.path = "v2/world-boss/end-game",
         .selectToken = "data",
         .data = CreatePostBodyData({{"game_id", gameId}, {"damage", damage}, {"hero_id", heroId}, {"sign", sign}}),
         .cancel = cancel,
         .mustArrive = true});
}

Task<WorldBossPersonalLeaderboardModel> APIGame::GetWorldbossPersonalLeaderboard(std::int32_t bossId,
                                                                                 CancelToken cancel) const {
    return Request<WorldBossPersonalLeaderboardModel>(
        {.path = Path("v2/world-boss/rank/personal/{0}", bossId), .selectToken = "data", .cancel = cancel});
}

Task<WorldBossGuildLeaderboardModel> APIGame::GetWorldbossGuildLeaderboard(std::int32_t bossId,
                                                                           CancelToken cancel) const {
    return Request<WorldBossGuildLeaderboardModel>(
        {.path = Path("v2/world-boss/rank/guild/{0}", bossId), .selectToken = "data", .cancel = cancel});
}

Task<WorldBossPersonalRewardModel> APIGame::GetWorldbossPersonalReward(std::int32_t bossId, CancelToken cancel) const {
    return Request<WorldBossPersonalRewardModel>(
        {.path = Path("v2/world-boss/rank/personal-info/{0}", bossId), .selectToken = "data", .cancel = cancel});
}

Task<WorldBossGuildRewardModel> APIGame::GetWorldBossGuildReward(std::int32_t bossId, CancelToken cancel) const {
    return Request<WorldBossGuildRewardModel>(
        {.path = Path("v2/world-boss/rank/guild-info/{0}", bossId), .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::ClaimPersonalWorldBossReward(std::int32_t bossId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = Path("v2/world-boss/rank/personal/claim/{0}", bossId), .method = RequestVerb::Post, .cancel = cancel});
}

Task<> APIGame::ClaimGuildWorldBossReward(std::int32_t bossId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = Path("v2/world-boss/rank/guild/claim/{0}", bossId), .method = RequestVerb::Post, .cancel = cancel});
}

} // namespace game
