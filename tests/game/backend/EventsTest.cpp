#include "engine/data/Json.h"
#include "game/backend/clients/APIArena.h"
#include "game/backend/clients/ApiCommon.h"
#include "game/backend/models/ArenaModels.h"
#include "game/backend/models/DailyModels.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/LeaderboardModels.h"
#include "game/backend/models/WorldBossModels.h"
#include "game/core/FactoryHelper.h"
#include "game/core/time/ServiceTime.h"
#include "game/core/time/TimeUtil.h"
#include "tests/game/backend/BackendRig.h"
#include "tests/game/content/ContentRig.h"

using namespace game;
using engine::FromJson;

namespace {

using Attendance = TypeEventAttendance;

TEST(Events, ArePlayedToTheirLastSecondByTheServersClock) {
    constexpr std::int64_t now = 1750000000;
    BackendRig rig(R"({"utc_time": 1750000000})");
    FactoryHelper::Setup({AddBackendProducts});
    rig.Wait(ServiceTime::Refresh());
    struct Case {
        std::int64_t start, end;
        int plays;
        Attendance attendance;
        bool canClaim;
    };
    const Case cases[] = {
        {now + 1, now + 9, 0, Attendance::UNAVAILABLE, false}, {now - 9, now, 0, Attendance::AVAILABLE_JOIN, false},
        {now, now + 9, 1, Attendance::JOINED, false},          {now - 9, now - 1, 0, Attendance::ENDED, false},
        {now - 9, now - 1, 1, Attendance::ENDED, true},
    };
    for (const Case& each : cases) {
        BaseEventModel event;
        event.DateTimeStart = each.start;
        event.DateTimeEnd = each.end;
        event.play_count = each.plays;
        EXPECT_EQ(event.TypeAttendance(), each.attendance) << each.start - now << " " << each.end - now;
        EXPECT_EQ(event.IsEndAndNotStillClaim(), each.canClaim);
    }

    auto hunt = FromJson<ModelApiMonsterDefeat>(R"({"is_end": true, "extra_data": {"killed": 3}})");
    hunt.DateTimeEnd = now + 9;
    EXPECT_EQ(hunt.TypeAttendance(), Attendance::JOINED);
    EXPECT_TRUE(hunt.IsEndAndNotStillClaim()) << "the server closes a hunt, not the clock";
}

TEST(Events, NameTheFirstHeroesThatMayTakePart) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/CharacterData": [
        {"CharID": 101001, "CharacterName": "Ann"}, {"CharID": 101002, "CharacterName": "Bo"},
        {"CharID": 101003, "CharacterName": "Cy"}, {"CharID": 101004, "CharacterName": "Di"}]})");
    rig.Load();
    auto event = FromJson<BaseEventModel>(R"({"ConditionsList": [
        {"id": "a", "heroId": 101001}, {"id": "b", "heroId": 101002}, {"id": "c", "heroId": 101003},
        {"id": "d", "heroId": 101004}, {"id": "gone", "heroId": 5}, {"id": "a", "heroId": 101004}]})");
    const std::pair<std::vector<std::string>, std::string> cases[] = {
        {{}, ""},
        {{"gone", "unknown"}, ""},
        {{"c", "unknown", "a"}, "Cy, Ann"},
        {{"gone", "d", "c", "b", "a"}, "Di, Cy, Bo"},
    };
    for (auto& [conditions, names] : cases) {
        event.ConditionIDs = conditions;
        EXPECT_EQ(event.GetHeroCondition(), names);
    }
}

TEST(Events, ARankedPlayerAlwaysHasAName) {
    auto nameOf = [](const char* row) { return FromJson<DataEventLeaderboard>(row).GetName(); };
    EXPECT_EQ(nameOf(R"({"user_id": 7, "extra_data": {}, "user": {"extra_data": {"nickname": "Bo"}}})"), "Bo");
    EXPECT_EQ(nameOf(R"({"user_id": 7, "user": {"extra_data": {"nickname": "Bo"}}})"), "User 7");
    EXPECT_EQ(nameOf(R"({"user_id": 7, "extra_data": {}, "user": null})"), "User 7");

    auto userName = [](const char* user) { return FromJson<BaseLeaderboardUserData>(user).GetUserName(); };
    EXPECT_EQ(userName(R"({"id": 7, "name": "Bob", "extra_data": {"nickname": "Bo"}})"), "Bob");
    EXPECT_EQ(userName(R"({"id": 7, "name": null, "extra_data": {"nickname": "Bo"}})"), "Bo");
    EXPECT_EQ(userName(R"({"id": 7})"), "User 7");
    EXPECT_EQ(FromJson<HeroLeaderboardRecordData>(R"({"guild": {"id": null, "name": "G"}})").GetGuildName(),
              "Not Participate");
}

TEST(WorldBoss, RewardsPairTheirListsAndNeverGuess) {
    WorldBossPersonalRewardModel rank;
    EXPECT_TRUE(rank.GetRewards().empty());
    rank.reward = {.item_ids = "401002;401003",
                   .item_values = "5;7",
                   .item_rarities = "0;1",
                   .equiment_rarities = ";3",
                   .equipment_ids = ";210001",
                   .equipment_values = ";1"};
    std::string shown;
    for (auto& each : rank.GetRewards()) shown += fmt::format("{}x{}/{} ", each.itemId, each.itemCount, each.rarity);
    EXPECT_EQ(shown, "401002x5/0 401003x7/1 210001x1/3 ");

    for (const char* counts : {"5", "5;", "5;many"}) {
        rank.reward.item_values = counts;
        EXPECT_THROW(rank.GetItemRewards(), std::invalid_argument) << counts;
    }
}

TEST(Daily, AnAdBuffEndsByTheServersClock) {
    engine::App app{{.virtualTime = true}};
    DailyAdBuffData buff{.EffectTime = 1200};
    EXPECT_FALSE(buff.IsAffecting());
    buff.AffectAt = ServiceTime::CurrentUnixTime() - 1199;
    EXPECT_EQ(buff.RemainDuration(), 1);
    app.GetClock().Advance(1);
    EXPECT_FALSE(buff.IsAffecting());
}

TEST(Arena, AMatchIsJoinedOnceItsServerIsUp) {
    auto isHappening = [](std::string match) {
        return FromJson<ArenaTicketData>(R"({"id": 1, "match": )" + match + "}").IsMatchHappening();
    };
    EXPECT_TRUE(
        isHappening(R"({"status": "READY", "extra_data": {"edgeap_data": {"current_status_label": "Ready"}}})"));
    EXPECT_TRUE(isHappening(R"({"status": 3, "extra_data": {"edgeap_data": {"current_status_label": 5}}})"));
    EXPECT_FALSE(isHappening(R"({"status": 3, "extra_data": {"edgeap_data": {"current_status_label": 4}}})"));
    EXPECT_FALSE(isHappening(R"({"status": 2, "extra_data": {"edgeap_data": {"current_status_label": 5}}})"));
    EXPECT_FALSE(isHappening(R"({"status": 3, "extra_data": null})"));
    EXPECT_FALSE(isHappening("null"));
}

TEST(Arena, APeersTokenGoesAlongAsItCameOrNotAtAll) {
    BackendRig rig(R"({"data": {"user_id": 7, "valid": true}})");
    EXPECT_TRUE(rig.Wait(API::Arena->ValidateUser("peer:t0ken", "m1", "k3y")).valid);
    const engine::HttpHeaders& headers = rig.requests.back().headers;
    EXPECT_EQ(*headers.Find("Authorization"), "peer:t0ken");
    EXPECT_EQ(*headers.Find("ZUMBO-GAME-API-KEY"), "k3y");
    EXPECT_EQ(headers.size(), 4u) << "the server's own login stays at home";

    for (const char* token : {"a\r\nX-Admin: 1", "a\tb", "\x7f"}) {
        EXPECT_FALSE(rig.Wait(API::Arena->ValidateUser(token, "m1", "k3y")).valid);
    }
    EXPECT_EQ(rig.requests.size(), 1u);
}

} // namespace
