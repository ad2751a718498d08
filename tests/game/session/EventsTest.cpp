#include "engine/core/VirtualClock.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/EventModels.h"
#include "game/core/time/TimeUtil.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

std::int64_t Now(BackendRig& rig) {
    return TimeUtil::ToTimestampSeconds(rig.app.GetClock().UtcNow());
}

TEST(PlayEvents, RunsAreForTheFirstOneThatIsShownNow) {
    BackendRig rig;
    std::int64_t now = Now(rig);
    auto event = [](std::string id, std::string type, std::int64_t show, std::int64_t start) {
        return fmt::format(R"({{"EventID": "{}", "EventType": "{}", "ShowTimeStart": {}, "DateTimeStart": {}, )"
                           R"("DateTimeEnd": {}, "ShowTimeEnd": {}}})",
                           id, type, show, start, start + 100, start + 200);
    };
    rig.answer.body =
        fmt::format(R"({{"data": [{}, {}, {}, {}, {}]}})", event("soon", "RaceEvent", now, now + 10),
                    event("race", "RaceEvent", now - 10, now), event("next", "RaceEvent", now - 9, now),
                    event("other", "raceevent", now - 9, now), event("survival", "SurvivalEvent", now - 9, now));
    BaseEventViewModel& events = *APIManager::Data().EventViewModel;
    rig.Wait(events.GetAllEvent());
    EXPECT_EQ(events.ListRaceEvent().size(), 3u);
    EXPECT_EQ(APIGame::RaceEvent(), "race");
    EXPECT_EQ(APIGame::SurvivalEvent(), "survival");
    auto race = events.GetEventShowDefault();
    EXPECT_EQ(race->EventID, "race") << "it wins when both started together";

    struct Case {
        int seconds; // later
        bool isShown, isWaiting, isComplete;
    };
    for (Case each : {Case{0, true, true, false}, Case{1, true, false, false}, Case{101, true, false, true},
                      Case{200, false, false, false}}) {
        static_cast<engine::VirtualClock&>(rig.app.GetClock()).Set(TimeUtil::ToDateTimeFromSeconds(now + each.seconds));
        EXPECT_EQ(BaseEventViewModel::IsShowingEvent(race.get()), each.isShown) << each.seconds;
        EXPECT_EQ(BaseEventViewModel::IsWaitingEvent(race.get()), each.isWaiting) << each.seconds;
        EXPECT_EQ(BaseEventViewModel::IsCompleteEvent(race.get()), each.isComplete) << each.seconds;
    }

    rig.server.Between([&] { rig.answer.status = 500; });
    rig.Wait(events.GetAllEvent());
    EXPECT_EQ(events.EventModels().size(), 5u);
    EXPECT_EQ(APIGame::RaceEvent(), "");
}

TEST(MonsterDefeat, CountsForEachRunningEventThatThePlayerHasJoined) {
    BackendRig rig;
    rig.Answer("/v1/my/info", R"({"data": {"id": 7, "energy": 100, "extra_data": {"air_bridge_id": "known"}}})");
    rig.Answer("/v1/game-event/monster-event", R"({"data": [
        {"EventID": "counted", "MonsterID": 1, "extra_data": {}},
        {"EventID": "fresh", "MonsterID": 2, "extra_data": {}},
        {"EventID": "same", "MonsterID": 2, "extra_data": {}},
        {"EventID": "unranked", "MonsterID": 3, "extra_data": {}},
        {"EventID": "over", "MonsterID": 4, "is_end": true, "extra_data": {}},
        {"EventID": "foreign", "MonsterID": 5}]})");
    rig.Answer("/v1/game-event/leaderboard/counted", R"({"data": {"leaderboard": [{"user_id": 8}, {"user_id": 7,
        "extra_data": {"monster_defeated": {"monster_id": 1, "killed": 12}}}]}})");
    rig.Answer("/v1/game-event/leaderboard/fresh", R"({"data": {"leaderboard": [{"user_id": 7}]}})");
    rig.Answer("/v1/game-event/leaderboard/unranked", R"({"data": {"leaderboard": []}})");
    rig.Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
    MonsterDefeatViewModel& events = *APIManager::Data().VmMonsterDefeat;
    EXPECT_EQ(rig.Wait(events.VmListMonsterDefeat->Fetch()).size(), 6u);

    std::string counted;
    for (auto& [monster, counter] : events.DictMonsterDefeated) {
        counted += fmt::format("{}:{} ", counter.dataDisplay->monster_id, counter.dataDisplay->killed);
        counter.accumulateKilled = 3;
    }
    EXPECT_EQ(counted, "1:12 2:0 ");

    // Two more fall in a run that has begun before a slow answer comes.
    const auto fetching = events.VmListMonsterDefeat->Fetch();
    events.DictMonsterDefeated.begin()->second.accumulateKilled += 2;
    rig.Wait(fetching);
    EXPECT_EQ(events.DictMonsterDefeated.begin()->second.accumulateKilled, 2);
    EXPECT_EQ(events.DictMonsterDefeated.begin()->second.dataDisplay->killed, 14);

    APIManager::ClearLogout();
    EXPECT_TRUE(APIManager::Data().VmMonsterDefeat->DictMonsterDefeated.empty()) << "the next player killed none";
}

} // namespace
