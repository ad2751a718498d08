#include "game/backend/clients/APIGame.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/LeaderboardModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

using Leaderboard = std::shared_ptr<ModelApiEventLeaderboard>;
using MonsterEvents = std::vector<std::shared_ptr<ModelApiMonsterDefeat>>;

Task<std::vector<std::shared_ptr<BaseEventModel>>> APIGame::GetAllEvent(CancelToken cancel) const {
    return Request<std::vector<std::shared_ptr<BaseEventModel>>>(
        {.path = "v1/game-event/all-event", .selectToken = "data", .cancel = cancel});
}

Task<Leaderboard> APIGame::GetEventLeaderboard(std::string eventId, CancelToken cancel) const {
    return Request<Leaderboard>(
        {.path = Path("v1/game-event/leaderboard/{0}", eventId), .selectToken = "data", .cancel = cancel});
}

Task<Leaderboard> APIGame::ListLeaderboardBasedEvent(std::string eventId) const {
    return GetEventLeaderboard(std::move(eventId));
}

Task<MonsterEvents> APIGame::ListEventMonsterDefeat() const {
    return Request<MonsterEvents>({.path = "v1/game-event/monster-event", .selectToken = "data"});
}

Task<MonsterEvents> APIGame::AllMonsterDefeatEvents() const {
    return Request<MonsterEvents>({.path = "v1/game-event/all-monster-event", .selectToken = "data"});
}

Task<bool> APIGame::RegisterMonsterDefeatEvent(std::string eventId) const {
    return Request<bool>({.path = "v1/game-event/monster-event/join",
                          .selectToken = "status",
                          .data = CreatePostBodyData({{"event_id", eventId}})});
}

Task<std::shared_ptr<DungeonGameModel>> APIGame::PostClaimEventReward(std::string eventId, CancelToken cancel) const {
    return Request<std::shared_ptr<DungeonGameModel>>({.path = "v1/game-event/claim-reward",
                                                       .selectToken = "data",
                                                       .data = CreatePostBodyData({{"event_id", eventId}}),
                                                       .cancel = cancel});
}

Task<std::shared_ptr<DungeonGameModel>> APIGame::PostClaimEventRaceReward(std::string eventId,
                                                                          CancelToken cancel) const {
    return PostClaimEventReward(std::move(eventId), std::move(cancel));
}

Task<std::shared_ptr<CampaignLeaderboardData>> APIGame::GetPersonalCampaignLeaderboardData(CancelToken cancel) const {
    return Request<std::shared_ptr<CampaignLeaderboardData>>(
        {.path = "v1/leaderboard/campaign", .selectToken = "data", .cancel = cancel});
}

Task<std::shared_ptr<HeroLeaderboardData>> APIGame::GetPersonalHeroLeaderboard(CancelToken cancel) const {
    return Request<std::shared_ptr<HeroLeaderboardData>>(
        {.path = "v1/leaderboard/hero", .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::PostUpdateIntroduction(std::string content, CancelToken cancel) const {
    co_await RequestJObject({.path = "v1/leaderboard/update-introduction",
                             .data = CreatePostBodyData({{"content", content}}),
                             .cancel = cancel,
                             .sets = "introduction"});
}

} // namespace game
