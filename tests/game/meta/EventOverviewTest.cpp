#include "engine/core/VirtualClock.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/overview/EventCalendar.h"
#include "game/meta/events/overview/EventPlayGameBoard.h"
#include "game/meta/events/results/RankRewardQueue.h"
#include "game/meta/events/windows/EventWindows.h"
#include "game/session/BaseEventViewModel.h"
#include "localserver/Guilds.h"
#include "localserver/Runs.h"
#include "localserver/Scores.h"
#include "tests/game/flow/GameRig.h"

using namespace engine;
using namespace game;
using namespace std::chrono_literals;
using localserver::World;

namespace {

struct EventCalendarRows : AppRig, testing::Test {
    struct Dated : IDataApiEventGame {
        Dated(DateTime start, DateTime end) : start(start), end(end) {}
        static DateTime Local(DateTime utc) {
            return ExtensionTime::TimeSecondsToLocalDateTime(ExtensionTime::ToUnixTimeSeconds(utc));
        }
        DateTime StartDate() const override { return Local(start); }
        DateTime EndDate() const override { return Local(end); }
        DateTime start, end;
    };
    using Records = std::vector<AGameEvent::Record>;
    struct Bar {
        int dayStart, dayLength, column;
        bool operator==(const Bar&) const = default;
    };

    void SetNow(DateTime utc, std::chrono::hours zone = 0h) {
        dynamic_cast<VirtualClock&>(app.GetClock()).SetLocalOffset(zone);
        PassTime(std::chrono::floor<std::chrono::seconds>(utc - app.GetClock().UtcNow()));
        Wait(ServiceTime::Refresh()); // without a server, it takes the device's time
    }
    template <class Kind>
    std::vector<Bar> BarsOf(const std::vector<std::pair<DateTime, DateTime>>& spans) {
        Records records;
        for (const auto& [start, end] : spans) records.push_back(std::make_shared<Dated>(start, end));
        const auto event = AGameEvent::OfWeek<Kind>(records);
        std::vector<Bar> bars;
        for (const DataItemEventCalendar& block : event->DataRowCalendar->listData) {
            bars.push_back({block.dayStart, block.dayLength, CalendarWeek::Current().ColumnOf(block.startDate)});
        }
        return bars;
    }
};

TEST_F(EventCalendarRows, StartDaysMakeBlocksInTheWeekFromMondayToSunday) {
    struct Case {
        const char* what;
        DateTime now;
        std::chrono::hours zone;
        std::vector<DateTime> starts; // of races that last an hour
        int today;
        std::vector<Bar> bars;
    };
    auto noon = [](int year, int month, int day) { return MakeDateTime(year, month, day, 12); };
    // clang-format off
    const Case cases[]{
        {"a Sunday", noon(2040, 9, 9), 0h,
         {noon(2040, 9, 6), noon(2040, 9, 3), noon(2040, 9, 4), noon(2040, 9, 4), noon(2040, 9, 2), noon(2040, 9, 10)},
         6, {{3, 2, 0}, {6, 1, 3}}},
        {"a month's end", noon(2040, 11, 2), 0h, {noon(2040, 11, 1), noon(2040, 10, 31), noon(2040, 11, 4)},
         4, {{31, 2, 2}, {4, 1, 6}}},
        {"a year's end", noon(2041, 1, 2), 0h, {noon(2041, 1, 1), noon(2040, 12, 31)}, 2, {{31, 2, 0}}},
        {"Monday in the far east", noon(2041, 1, 6), 13h, {noon(2041, 1, 5), noon(2041, 1, 6)}, 0, {{7, 1, 0}}},
        {"Sunday in the far west", MakeDateTime(2041, 1, 14, 3), -11h, {MakeDateTime(2041, 1, 14, 2), noon(2041, 1, 14)},
         6, {{13, 1, 6}}},
    };
    // clang-format on
    for (const Case& each : cases) {
        SetNow(each.now, each.zone);
        std::vector<std::pair<DateTime, DateTime>> spans;
        for (DateTime start : each.starts) spans.emplace_back(start, start + 1h);
        const CalendarWeek week = CalendarWeek::Current();
        EXPECT_EQ(week.ColumnOf(week.today), each.today) << each.what;
        EXPECT_EQ(BarsOf<GameEventZumboRace>(spans), each.bars) << each.what;
    }
}

TEST_F(EventCalendarRows, ShowTheDaysOfTheWeekOnWhichOneCanPlay) {
    SetNow(MakeDateTime(2040, 4, 11, 12)); // in the week from the 9th to the 15th
    auto april = [](int day) { return MakeDateTime(2040, 4, day); };
    EXPECT_EQ(BarsOf<GameEventWorldBoss>({{april(5), april(20)}}), (std::vector<Bar>{{9, 7, 0}}));
    EXPECT_EQ(BarsOf<GameEventWorldBoss>({{april(9), april(15)}}), (std::vector<Bar>{{9, 6, 0}}));
    EXPECT_FALSE(
        AGameEvent::OfWeek<GameEventWorldBoss>(Records{std::make_shared<Dated>(april(2), april(8))})->DataRowCalendar);
    EXPECT_EQ(BarsOf<GameEventSurvival>({{april(8), april(10)}, {april(14), april(16)}}),
              (std::vector<Bar>{{9, 1, 0}, {14, 2, 5}}));
    EXPECT_EQ(BarsOf<GameEventLuckySpin>({}), (std::vector<Bar>{{9, 7, 0}}));
}

TEST(EventTexts, TimesReadAsThePlayerExpects) {
    EXPECT_EQ(RunTimeText({.time = 3725}, true), "1:02:05");
    EXPECT_EQ(RunTimeText({.time = 65}, false), " ");
}

struct EventOverview : GameRig, testing::Test {
    EventOverview() {
        play.frameLength = 1.0 / 20;
        play.Step("member");
    }
    void TapAndWait(const std::string& thing) {
        play.Tap(thing);
        play.Run(1);
    }
    void KeyAndWait() {
        play.Key("back");
        play.Run(1);
    }
    /// As if the player had made one run. A time of 1 s wins a race.
    void TakePart(const std::string& event, int seconds) {
        localserver::ChangePlayer(play, server, [&](World& world, localserver::Account& player) {
            const std::string id = fmt::format("{}-{}", event, World::ThisWeek().number);
            localserver::Counter(player, "event:" + id, localserver::Per::Week)++;
            Report(world, {.id = id}, {.user_id = player.Id(), .value = seconds, .hero_id = 101001, .finished = true});
        });
    }
    void PassToTheEnd(int secondsAfter) {
        std::int64_t left = 0;
        server.Between([&](World&) { left = World::ThisWeek().end - World::Now(); });
        play.Step(fmt::format("pass {}", static_cast<double>(left + secondsAfter) / 3600));
        play.Step("renew");
        Wait(EventGameManager::FetchAll());
    }
    long Asked(const std::string& request) { return std::ranges::count(Requests(), request); }
};

TEST_F(EventOverview, AnEventThatEndsOnScreenIsFetchedOnceAndAFailedClaimIsNotOfferedAgain) {
    TakePart("dragon-boats", 1);
    PassToTheEnd(-8);
    TapAndWait("btnEvents");
    TapAndWait("tabRace");
    play.Shows("Race leaderboard");
    const long before = Asked("GET v1/game-event/all-event");
    play.WaitFor("ZUMBO RACE");
    play.Run(3);
    EXPECT_EQ(Asked("GET v1/game-event/all-event"), before + 2) << "for its end, and for the new day";

    server.Disturb("v1/game-event/claim-reward", {.status = 500});
    TapAndWait("EventLeaderboardRewardPopup/btnClaim");
    play.WaitFor("Notice");
    play.Run(0.5);
    KeyAndWait();
    play.Run(2);
    play.Hides("ZUMBO RACE");
    play.Shows("txtStatus");
    play.Hides("btnLetGo");
}

TEST_F(EventOverview, AResultIsPaidOnceAFriendsLastRunIsOver) {
    TakePart("dragon-boats", 1);
    PassToTheEnd(-60);
    server.Between([](World& world) {
        localserver::Account& friendly = world.Add(localserver::Account{.profile = {.id = world.NewId()}});
        const std::string race = fmt::format("dragon-boats-{}", World::ThisWeek().number);
        StartRun(world, friendly, {.kind = localserver::RunKind::Event, .subject = race});
    });
    PassToTheEnd(60);
    play.WaitFor("EventLeaderboardRewardPopup");
    play.Run(0.5);
    TapAndWait("EventLeaderboardRewardPopup/btnClaim");
    play.WaitFor("Notice");
    play.Run(0.5);
    play.Shows("[400] - Somebody is still in a last run. The ranks are final in a few minutes.");
    KeyAndWait();

    play.Step("pass 0.5");
    play.Step("open RacingEventPopup");
    play.WaitFor("btnClaim");
    play.Run(0.5);
    TapAndWait("btnClaim");
    play.WaitFor("RewardCollectedPopup");
}

TEST_F(EventOverview, TheRaceResultComesFirstEvenIfItsBoardIsLate) {
    TakePart("dragon-boats", 1);
    TakePart("ghost-month", 100);
    const std::string race = APIManager::Data().EventViewModel->GetRacing()->EventID;
    server.Disturb("v1/game-event/leaderboard/" + race, {.delay = 1});
    PassToTheEnd(60);
    play.WaitFor("EventLeaderboardRewardPopup");
    play.Run(0.5);
    play.Shows("ZUMBO RACE");
}

TEST_F(EventOverview, TheServersEventsHaveTheSameBarsInEveryTimeZone) {
    using enum TypeEventGameName;
    auto columnsOf = [](TypeEventGameName type) {
        std::vector<int> columns;
        for (const DataRowItemEventCalendar& row : EventGameManager::Instance().GetListEventCalendar()) {
            if (row.type != type) continue;
            for (const auto& block : row.listData) columns.push_back(CalendarWeek::Current().ColumnOf(block.startDate));
        }
        return columns;
    };
    std::int64_t left = 0;
    server.Between([&](World&) { left = World::ThisWeek().gone - World::Now(); });
    play.Step(fmt::format("pass {}", static_cast<double>(left) / 3600 - 2)); // a Sunday, 22:00 UTC
    for (int hours = 0; hours <= 24; hours += 4) {
        if (hours > 0) play.Step("pass 4");
        play.Step("renew");
        for (const std::chrono::hours zone : {-11h, -3h, 1h, 13h}) {
            SCOPED_TRACE(fmt::format("{} hours later, {} hours from UTC", hours, zone.count()));
            dynamic_cast<VirtualClock&>(app.GetClock()).SetLocalOffset(zone);
            Wait(EventGameManager::FetchAll());
            play.Run(0.3);
            EXPECT_EQ(columnsOf(ZUMBO_RACING), std::vector{0});
            EXPECT_EQ(columnsOf(SURVIVAL), std::vector{0});
            EXPECT_EQ(columnsOf(MONSTER_DEFEAT), std::vector{0});
        }
    }
}

TEST_F(EventOverview, AHeroThatTheRaceDoesNotAskForIsRefusedBeforeAnythingIsPaid) {
    const std::string refusal = "You have to use hero " +
                                APIManager::Data().EventViewModel->GetRacing()->GetHeroCondition() + " to participate";
    play.Step("hero 104001 3");
    TapAndWait("btnEvents");
    TapAndWait("tabRace");
    play.Hides("btnLetGo");
    TapAndWait("btnNotMet");
    play.Shows(refusal);
    play.WaitUntilGone(refusal); // a toast takes the back key
    const std::string missing = "Thỏ Ngọc has not joined you yet";
    TapAndWait("\"Thỏ Ngọc\"");
    play.Shows(missing);
    play.WaitUntilGone(missing);
    KeyAndWait();

    TakePart("dragon-boats", 1);
    Wait(EventGameManager::FetchAll());
    TapAndWait("btnEvents");
    TapAndWait("tabRace");
    const std::size_t asked = Requests().size();
    TapAndWait("btnPlay");
    play.Shows(refusal);
    EXPECT_EQ(Requests().size(), asked);
}

TEST_F(EventOverview, AGuestIsToldToSignInAndNothingIsAsked) {
    Info()->kovex_id.clear();
    TapAndWait("btnEvents");
    TapAndWait("tabSurvival");
    const std::size_t asked = Requests().size();
    TapAndWait("btnLetGo");
    play.Shows("Guest accounts are not allowed in events.\n Please sign in or create an account to participate.");
    EXPECT_EQ(Requests().size(), asked);
}

TEST_F(EventOverview, AResultWaitsForTheEndOfATutorial) {
    TakePart("dragon-boats", 1);
    TutorialSystem::Instance().isShowingTutorial = true;
    PassToTheEnd(60);
    play.Run(3);
    play.Hides("EventLeaderboardRewardPopup");
    TutorialSystem::Instance().isShowingTutorial = false;
    Wait(EventGameManager::FetchAll());
    play.WaitFor("EventLeaderboardRewardPopup");
}

TEST_F(EventOverview, AnAdSkipsTheWaitForTheNextSpinAndTheWheelGoesWithTheLastOne) {
    TapAndWait("btnEvents");
    TapAndWait("tabLuckySpin");
    play.Tap("btnSpin");
    play.WaitFor("Tap to continue");
    TapAndWait("RewardCollectedPopup/btnClose");
    play.Hides("btnSpin");
    play.Tap("btnSkipWait");
    play.WaitFor("btnSpin", 30);
    EXPECT_EQ(Asked("POST v1/online-gift/force-enable-roll"), 1);

    localserver::ChangePlayer(play, server, [](World&, localserver::Account& player) {
        localserver::Counter(player, "rolls", localserver::Per::Day) = 5;
    });
    Wait(EventGameManager::FetchAll());
    KeyAndWait();
    TapAndWait("btnEvents");
    play.Shows("tabRace");
    play.Hides("tabLuckySpin");
}

TEST_F(EventOverview, EveryScreenSaysSoAndCanBeLeftWithAnEmptyBoardOrWithoutAServer) {
    const std::string boards = "v1/game-event/leaderboard";
    auto dismissNotice = [&] {
        play.WaitFor("ConfirmPopup");
        play.Run(0.5);
        TapAndWait("btnConfirm");
    };
    TakePart("dragon-boats", 1);
    Wait(EventGameManager::FetchAll());

    server.Disturb(boards, {.hasEmptyLists = true});
    TapAndWait("btnEvents");
    TapAndWait("tabRace");
    play.Shows("Nobody is ranked yet");
    play.Step("offline");
    TapAndWait("tabLuckySpin");
    play.Tap("btnSpin");
    dismissNotice();
    KeyAndWait();
    play.Hides("tabCalendar");

    play.Step("open SurvivalEventWindow");
    dismissNotice();
    play.Hides("SurvivalEventWindow");
    play.Step("online");
    play.Step("open SurvivalEventWindow");
    play.WaitFor("btnLetGo"); // with an empty board, which must not pass for that of the next failure
    KeyAndWait();
    server.Disturb(boards, {.status = 500});
    play.Step("open SurvivalEventWindow");
    dismissNotice();
    play.Hides("SurvivalEventWindow");

    // The result's popup ignores the back key, so its button must lead out.
    server.Recover();
    PassToTheEnd(60);
    play.Run(0.3);
    play.Step("offline");
    play.WaitFor("EventLeaderboardRewardPopup/btnRetry");
    play.Run(0.5);
    play.Tap("EventLeaderboardRewardPopup/btnClaim");
    dismissNotice();
    play.Hides("EventLeaderboardRewardPopup");
    play.Shows("btnEvents");
}

TEST_F(EventOverview, ItStaysOpenWhileTheWheelTurnsEvenFromAnotherTab) {
    TapAndWait("btnEvents");
    TapAndWait("tabLuckySpin");
    play.Tap("btnSpin");
    play.Run(0.3);
    play.Tap("tabCalendar");
    play.Key("back");
    play.Run(0.3);
    play.Shows("Please wait until the wheel has stopped.");
    play.WaitFor("Tap to continue");
    TapAndWait("RewardCollectedPopup/btnClose");
    play.Shows("tabCalendar");
    KeyAndWait();
    play.Hides("tabCalendar");
}

TEST_F(EventOverview, ABoardShowsARetryAfterAFailureAndOnlyTheRowsInSight) {
    TakePart("ghost-month", 100);
    Wait(EventGameManager::FetchAll());
    TapAndWait("btnEvents");
    play.Step("offline");
    play.Tap("tabSurvival");
    play.WaitFor("ConfirmPopup");
    play.Run(0.5);
    KeyAndWait();
    play.Step("online");
    TapAndWait("btnRetry");
    play.Shows("own");

    ModelApiEventLeaderboard board{.rewards = {{.Rank = 1, .GuildTrophies = 77}}};
    for (int rank = 1; rank <= 10'000; rank++) {
        auto& row = *board.leaderboard.emplace_back(std::make_shared<DataEventLeaderboard>());
        row.rank = rank;
        row.extra_data = {.hero_id = "nobody"};
        row.user.extra_data.nickname = "ABCDEFGHIJKLM";
    }
    FindFirst<EventPlayGameResultPart>()->SetData(TypeEventGameName::SURVIVAL, board);
    play.Run(0.2);
    play.Shows("ABCDEFGHIJ…");
    play.Shows("77");
    play.Hides("own");
    EXPECT_LT(FindAll<ItemUIEventPlayGameLeaderboard>().size(), 20u);
}

TEST_F(EventOverview, TheWindowsIntroduceTheirEventOnceAndPayItsRankAfterTheEnd) {
    play.Step("open RacingEventPopup");
    play.WaitFor("btnLetGo");
    play.Run(0.5);
    KeyAndWait();
    play.Step("open RacingEventPopup");
    play.WaitFor("....");
    play.Run(0.5);
    KeyAndWait();

    TakePart("ghost-month", 9000);
    localserver::ChangePlayer(play, server, [&](World& world, localserver::Account& player) {
        world.Edit<localserver::Guild>("g1").members.push_back({.user_id = player.Id()});
    });
    RankRewardQueue::Instance()->Withhold(APIManager::Data().EventViewModel->GetSurvival()->EventID);
    PassToTheEnd(60);
    const auto gems = Info()->gem;
    play.Step("open SurvivalEventWindow");
    play.WaitFor("btnClaim");
    play.Run(0.5);
    TapAndWait("btnClaim");
    play.WaitFor("Tap to continue");
    TapAndWait("RewardCollectedPopup/btnClose");
    play.Hides("btnClaim");
    EXPECT_EQ(Info()->gem, gems + 100);
    EXPECT_EQ(Info()->user_guild_profile->trophy, 100);

    KeyAndWait();
    play.Step("pass 24"); // the events that the game knows are no longer shown
    play.Step("open RacingEventPopup");
    play.Run(1);
    play.Hides("RacingEventPopup");
    play.Shows("btnEvents");
}

} // namespace
