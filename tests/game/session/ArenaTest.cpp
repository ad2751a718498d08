#include "game/session/ArenaViewModel.h"

#include "game/backend/core/BackendRequestException.h"
#include "game/session/APIData.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

ArenaViewModel& Arena() {
    return *APIManager::Data().ArenaViewModel;
}

TEST(ArenaTickets, OverlappingFetchesSendOneRequest) {
    BackendRig rig(R"({"data": {"id": 5}})");
    std::vector<engine::Task<>> fetches;
    for (int i = 0; i < 10; i++) fetches.push_back(Arena().FetchCurrentTicket());
    for (auto& fetch : fetches) rig.Wait(fetch);
    EXPECT_EQ(rig.requests.size(), 1u);
    EXPECT_EQ(Arena().CurrentTicket->id, 5);

    rig.server.Between([&] { rig.answer.status = 500; });
    EXPECT_THROW(rig.Wait(Arena().FetchCurrentTicket()), BackendRequestException);
    EXPECT_EQ(Arena().CurrentTicket->id, 5);
    rig.server.Between([&] { rig.answer = {{.status = 200, .body = R"({"data": null})"}}; });
    rig.Wait(Arena().FetchCurrentTicket());
    EXPECT_EQ(Arena().CurrentTicket, nullptr);
}

TEST(ArenaTickets, OnlyADeletedTicketIsForgotten) {
    BackendRig rig(R"({"data": {"id": 5}, "status": false})");
    rig.Wait(Arena().GetTicket());
    rig.Wait(Arena().DeleteTicket(5));
    EXPECT_NE(Arena().CurrentTicket, nullptr);
    rig.server.Between([&] { rig.answer.body = R"({"status": true})"; });
    rig.Wait(Arena().DeleteTicket(5));
    EXPECT_EQ(Arena().CurrentTicket, nullptr);
}

TEST(ArenaTestMatch, NeedsNoGameServerButADevelopersSettings) {
    BackendRig rig(R"({"data": {"user_id": 9, "valid": false}, "status": false})");
    const std::string match(ArenaViewModel::TEST_MATCH_ID);
    auto userOf = [&](std::string token) {
        ArenaValidateData validated = rig.Wait(Arena().Authenticate(std::move(token), match, "key"));
        return validated.valid ? validated.user_id : 0;
    };

    APIManager::Config().forceDev = true;
    EXPECT_FALSE(rig.Wait(Arena().GetMatchInfo(match, "key")).players.empty());
    EXPECT_EQ(userOf("player-1"), 1);
    EXPECT_EQ(userOf("./player-1"), 0) << "a token names no other file";
    EXPECT_EQ(userOf(""), 0);
    EXPECT_TRUE(rig.Wait(Arena().PutUpdateUserScore(match, 1, 2, "key")));
    EXPECT_TRUE(rig.Wait(Arena().DeleteMatch(match, "key", {})));
    EXPECT_EQ(rig.Wait(Arena().GetMatchReward(match)), nullptr);
    EXPECT_TRUE(rig.requests.empty());

    APIManager::Config().forceDev = false;
    EXPECT_EQ(userOf("player-1"), 0);
    EXPECT_EQ(rig.Last(), "GET /v1/pvp/match/TEST_ID/valid");
}

} // namespace
