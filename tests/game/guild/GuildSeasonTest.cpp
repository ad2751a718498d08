#include "game/core/time/ServiceTime.h"
#include "game/guild/seasons/GuildSeasonEnd.h"
#include "game/guild/seasons/GuildSeasonWindow.h"
#include "tests/game/flow/GameRig.h"

using namespace engine;
using namespace game;
using namespace std::chrono_literals;

namespace {

struct GuildSeasons : GameRig, testing::Test {
    GuildSeasons() {
        play.frameLength = 0.1;
        play.Step("member");
    }
    void OpenWith(const std::function<void(GuildSeasonDataModel&)>& change) {
        auto seasons = Wait(APIManager::Data().VmListGuildSeason->Fetch());
        change(seasons.at(0));
        APIManager::Data().VmListGuildSeason->SetValue(seasons);
        play.Step("open GuildSeasonWindow");
        play.Run(1);
    }
    long AskedForSeasons() {
        return std::ranges::count_if(Requests(),
                                     [](const std::string& each) { return each.ends_with("guild-season"); });
    }
};

TEST_F(GuildSeasons, APreSeasonWelcomesAndLocksTheRest) {
    OpenWith([](GuildSeasonDataModel& season) {
        season.name = "Pre-Season 1";
        season.description = "";
    });
    for (const char* text : {"GUILD PRE-SEASON 1", "Welcome to Pre-SS1", "Pre-Season end in", "NaN Data", "lock"}) {
        play.Shows(text);
    }
    EXPECT_FALSE(FindFirst<GuildSeasonWindow>()->canvasLock->interactable);
}

TEST_F(GuildSeasons, PrizesAreTheGoodsThatTheSeasonPaysOrElseTheOperatorsMoney) {
    const std::pair<bool, const char*> cases[]{{true, "350"}, {false, "$300"}};
    for (auto [paysGoods, secondPrize] : cases) {
        OpenWith([&](GuildSeasonDataModel& season) {
            if (!paysGoods) season.prizes.clear();
        });
        play.Tap("tabPrizes");
        play.Run(1);
        play.Shows(secondPrize);
        play.Tap("GuildSeasonWindow/btnClose");
        play.Run(1);
    }
}

TEST_F(GuildSeasons, TheEndOfTheCountdownAsksOnceForTheNextSeason) {
    const DateTime end = ServiceTime::CurrentTime() + 3s;
    OpenWith([&](GuildSeasonDataModel& season) { season.time_end = end; });
    const long asked = AskedForSeasons();
    server.Disturb("v1/guild", {.status = 500}); // the ended season stays in the list
    play.Run(5);
    EXPECT_EQ(FindFirst<OverviewGuildSeasonPanel>()->txtTime->text, "00:00:00");
    EXPECT_EQ(AskedForSeasons(), asked + 2); // the lobby's button asks too
}

TEST_F(GuildSeasons, TheNextOneBeginsInALobbyThatWasLeftOpen) {
    const DateTime end = APIManager::Data().VmListGuildSeason->Value().at(0).time_end;
    PassTime(std::chrono::ceil<std::chrono::seconds>(end - ServiceTime::CurrentTime()));
    play.Run(5);
    EXPECT_TRUE(play.TextOf("btnGuildSeason").ends_with("Results")); // for a day
    PassTime(24h);
    play.Run(5);
    EXPECT_FALSE(play.TextOf("btnGuildSeason").ends_with("Results"));
}

TEST_F(GuildSeasons, WithoutASeasonItClosesWithANotice) {
    APIManager::Data().VmListGuildSeason->SetValue({});
    play.Step("open GuildSeasonWindow");
    play.WaitFor("There is no guild season right now");
    play.Run(0.5);
    play.Hides("GuildSeasonWindow");
}

TEST_F(GuildSeasons, TheLastChosenPageWinsAndAFailureCanBeRepeated) {
    OpenWith([](GuildSeasonDataModel&) {});
    play.Tap("tabPlayers");
    play.Run(1);
    ActivityGuildSeasonPanel& board = *FindFirst<ActivityGuildSeasonPanel>();
    EXPECT_EQ(board.myRank->rankComponent->textRanks->text, "--"); // the player is in no guild
    ASSERT_EQ(board.ListData.size(), 20);

    server.Disturb("v1/guild/0/leaderboard", {.delay = 3});
    board.pagination->SelectPage(2);
    server.Disturb("v1/guild/0/leaderboard", {});
    board.pagination->SelectPage(3);
    play.Run(5);
    EXPECT_EQ(board.ListData.at(0).rank, 41);
    auto& first = dynamic_cast<ItemUIRowGuildActivity&>(*board.scroller->CellAt(0));
    EXPECT_EQ(first.rankComponent->textRanks->text, "41");

    server.Disturb("v1/guild/0/leaderboard", {.status = 500});
    board.pagination->SelectPage(1);
    play.WaitFor("players/btnRetry");
    EXPECT_TRUE(board.ListData.empty());
    server.Recover();
    play.Run(0.5);
    play.Tap("players/btnRetry");
    play.Run(1);
    EXPECT_EQ(board.ListData.size(), 20);
}

TEST_F(GuildSeasons, ALeaderboardWithoutAnIdSaysSo) {
    OpenWith([](GuildSeasonDataModel& season) { season.leaderboard_id = ""; });
    play.Tap("tabGuilds");
    play.WaitFor("Notice");
    EXPECT_NE(play.TextOf("txtMessage").find("Empty leaderboard id"), std::string::npos);
}

} // namespace
