#include "game/backend/clients/APIGame.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/monsters/MonsterDefeatWindow.h"
#include "game/meta/events/monsters/MonsterLeaderboardPopup.h"
#include "game/meta/events/rankings/PersonalLeaderboardWindow.h"
#include "game/session/PersonalLeaderboardViewModel.h"
#include "localserver/Hunts.h"
#include "tests/game/flow/GameRig.h"
#include "tests/localserver/ServerRig.h"

using namespace engine;
using namespace game;
using namespace std::chrono_literals;
using localserver::World;

namespace {

struct HuntScreens : GameRig, testing::Test {
    HuntScreens() {
        play.frameLength = 1.0 / 20;
        play.Step("member");
    }
    void TapAndWait(const std::string& thing) {
        play.Tap(thing);
        play.Run(1);
    }
    void DismissNotice() {
        play.WaitFor("Notice");
        play.Run(2);
        play.Key("back");
        play.Run(0.5);
    }
    long Asked(const std::string& request) { return std::ranges::count(Requests(), request); }
    /// The first event of the list, in which the player has this many kills.
    ModelApiMonsterDefeat JoinWithKills(int kills) {
        ModelApiMonsterDefeat event;
        localserver::ChangePlayer(play, server, [&](World& world, localserver::Account& player) {
            event = MonsterEventsOf(world, player).front();
            AddToScore(world, localserver::HuntBoardOf(event), player, kills);
        });
        return event;
    }
    void PassTo(std::int64_t time) {
        play.Pass(static_cast<double>(time - Countdown::In(0)) / 3600);
        play.Step("renew");
    }
    void OpenResultOf(const ModelApiMonsterDefeat& event) {
        PassTo(event.DateTimeEnd + 60);
        auto record = std::make_shared<MonsterLeaderboardPopupProperties>();
        record->data = std::make_shared<ModelApiMonsterDefeat>(event);
        record->isResult = true;
        server.Disturb("v1/game-event/leaderboard", {.status = 500});
        SpecialExtensionUI::ShowAfPopup(UINameType::MonsterLeaderboardPopup, record);
        DismissNotice();
        play.Shows("btnRetry");
        server.Recover();
    }
    /// A campaign board of this length, on which the player has this rank; 0 for none.
    void ShowCampaignBoard(int length, int ownRank) {
        auto board = std::make_shared<CampaignLeaderboardData>();
        for (int rank = 1; rank <= length; rank++) {
            CampaignLeaderboardRecordData& row = board->listRanks.emplace_back();
            row.rank = rank;
            row.user.name = fmt::format("Rival {}", rank);
            row.hero.ingame_id = "101001";
            if (rank == ownRank) board->userRank = row;
        }
        APIManager::Data().PersonalLeaderboardViewModel->CampaignLeaderboard = board;
        FindFirst<PersonalLeaderboardWindow>()->leaderboardCampaign->Open();
        play.Run(0.5);
    }
};

TEST(LocalServer, OnEveryDayOneHuntIsComingOneRunsAndOneHasEnded) {
    ServerRig rig;
    for (int day = 0; day < 7; day++, rig.PassTime(24h)) {
        rig.LogIn();
        const std::int64_t now = rig.Wait(API::APIGame->GetUtcTime());
        std::vector<std::string> states;
        const auto events = rig.Wait(API::APIGame->ListEventMonsterDefeat());
        for (const auto& event : events) {
            states.push_back(now < event->DateTimeStart ? "coming" : now > event->DateTimeEnd ? "ended" : "running");
            if (states.back() == "running") continue;
            EXPECT_EQ(rig.StatusOf(API::APIGame->RegisterMonsterDefeatEvent(event->EventID)), 400);
        }
        states.erase(std::ranges::unique(states).begin(), states.end());
        EXPECT_EQ(states, (std::vector<std::string>{"running", "coming", "ended"})) << "day " << day;
    }
}

TEST(LocalServer, RivalsAreSpreadOverTheChapters) {
    ServerRig rig;
    rig.LogIn();
    const auto board = rig.Wait(API::APIGame->GetPersonalCampaignLeaderboardData());
    EXPECT_GE(board->listRanks.front().max_campaign_dungeon_id, 4);
    EXPECT_EQ(board->listRanks.back().max_campaign_dungeon_id, 1);
}

TEST_F(HuntScreens, APersonalBoardIsPagedAndPinsThePlayerWhileOutOfSight) {
    server.Disturb("v1/leaderboard", {.status = 500});
    play.Tap("btnRanking");
    DismissNotice();
    server.Recover();
    TapAndWait("btnRetry");
    BaseLeaderboardView& board = *FindFirst<PersonalLeaderboardWindow>()->leaderboardCampaign;
    const UserInfoViewPanel& panel = *board.userInfoViewPanel;

    ShowCampaignBoard(45, 42);
    play.Shows("campaign/own");
    TapAndWait("Rival 2");
    play.Shows("Hi! I'm Rival 2.");
    EXPECT_TRUE(panel.inputDescription->isReadOnly);
    board.pagination->SelectPage(3);
    play.Run(0.5);
    EXPECT_EQ(board.scrollView->Count(), 5);
    play.Shows("Rival 41");
    play.Hides("campaign/own");

    ShowCampaignBoard(20, 20);
    play.Shows("Rival 1");
    play.Hides("pagination");
    play.Shows("campaign/own");
    play.Type("ipfIntroduction", "I am new here");
    play.Key("enter");
    play.WaitFor("Introduction change successfully");
    TapAndWait("Rival 1");
    TapAndWait("campaign/own");
    EXPECT_EQ(panel.inputDescription->GetText(), "I am new here");

    ShowCampaignBoard(0, 0);
    play.Shows("Nobody is ranked yet");
    play.Shows("campaign/own");
    EXPECT_EQ(panel.textUserName->text, Info()->GetName());

    play.Type("ipfIntroduction", "Hello");
    play.Key("enter");
    play.WaitFor("Introduction change successfully");
    play.Run(3);
    server.Disturb("v1/leaderboard", {.status = 500});
    play.Type("ipfIntroduction", "Lost");
    play.Key("enter");
    play.Run(0.5);
    play.Hides("Introduction change successfully");
    DismissNotice();
    play.Shows("Hello");
}

TEST_F(HuntScreens, TheBoardOfHeroesExplainsALostServerAndAnEmptyList) {
    server.Disturb("v1/leaderboard/hero", {.isUnreachable = true});
    TapAndWait("btnRanking");
    play.Tap("PersonalLeaderboardTabItem[1]");
    DismissNotice();
    play.Shows("campaign"); // the former board, with its tab chosen
    server.Disturb("v1/leaderboard/hero", {.hasEmptyLists = true});
    TapAndWait("PersonalLeaderboardTabItem[1]");
    play.Shows("Nobody is ranked yet");
    play.Hides("campaign");
    server.Disturb("v1/leaderboard", {.status = 500});
    play.Tap("PersonalLeaderboardTabItem[0]");
    DismissNotice();
    play.Hides("Nobody is ranked yet");
    server.Recover();
    TapAndWait("btnRetry");
    play.Shows("campaign");
    play.Key("back");
    play.Run(1);
    play.Shows("btnRanking");
}

TEST_F(HuntScreens, AHuntThatEndsOnScreenClosesItsBoardAndIsFetchedOnce) {
    const ModelApiMonsterDefeat event = JoinWithKills(0);
    play.frameLength = 0.25;
    PassTo(event.DateTimeEnd - 20);
    Wait(FetchHunts());
    TapAndWait("btnEvents");
    TapAndWait("tabMonsters");
    server.Disturb("v1/game-event/leaderboard", {.isUnreachable = true});
    TapAndWait("btnBoard");
    play.WaitFor("btnRetry");
    server.Disturb("v1/game-event/leaderboard", {.hasEmptyLists = true});
    TapAndWait("btnRetry");
    play.Shows("Nobody is ranked yet");
    server.Recover();

    const long before = Asked("GET v1/game-event/monster-event");
    play.WaitUntilGone("MonsterDefeatLeaderboardPopup", 20);
    play.Run(4);
    EXPECT_EQ(Asked("GET v1/game-event/monster-event"), before + 1);
    play.Hides("btnBoard");
}

TEST_F(HuntScreens, AJoinStandsWhenTheListCannotBeFetchedAfterIt) {
    play.Step("open MonsterDefeatWindow");
    play.Run(1);
    TapAndWait("btnJoin[0]");
    server.Disturb("v1/game-event/leaderboard", {.status = 500}); // the list's fetch reads the boards of joined events
    TapAndWait("btnConfirm");
    play.Shows("You have successfully accepted the Jungle Defeat mission");
    play.Hides("ConfirmPopup");
}

TEST_F(HuntScreens, TheWindowExplainsALostServerAndEmptyListsAndCanBeLeft) {
    server.Disturb("v1/game-event", {.isUnreachable = true});
    play.Step("open MonsterDefeatWindow");
    DismissNotice();
    play.Hides("MonsterDefeatWindow");

    server.Disturb("v1/game-event", {.hasEmptyLists = true});
    play.Step("open MonsterDefeatWindow");
    play.WaitFor("No monsters are hunted right now");
    play.Run(1);
    play.Key("back");
    play.WaitUntilGone("MonsterDefeatWindow", 2);

    server.Recover();
    Wait(EventGameManager::FetchAll());
    TapAndWait("btnEvents");
    server.Disturb("v1/game-event", {.hasEmptyLists = true});
    Wait(FetchHunts()); // the tab is there, but no hunt any more
    TapAndWait("tabMonsters");
    play.Shows("No monsters are hunted right now");
    play.Hides("monsters/timer");
    play.Key("back");
    play.WaitUntilGone("EventOverviewPopup", 2);

    server.Recover();
    const ModelApiMonsterDefeat event = JoinWithKills(3);
    play.Step("open MonsterDefeatWindow");
    play.Run(1);
    play.Hides("No monsters are hunted right now");
    auto record = std::make_shared<MonsterLeaderboardPopupProperties>();
    record->data = std::make_shared<ModelApiMonsterDefeat>(event);
    record->endTime = event.DateTimeEnd;
    server.Disturb("v1/game-event", {.hasEmptyLists = true});
    for (bool isResult : {false, true}) {
        record->isResult = isResult;
        SpecialExtensionUI::ShowAfPopup(UINameType::MonsterLeaderboardPopup, record);
        play.Run(1);
        play.Shows("Nobody is ranked yet");
        play.Hides("MonsterLeaderboardPopup/own");
        play.Key("back");
        play.WaitUntilGone("MonsterLeaderboardPopup", 2);
    }
}

TEST_F(HuntScreens, TheResultExplainsAnEmptyBoardAndALostServerAndCanBeLeft) {
    const auto event = std::make_shared<ModelApiMonsterDefeat>(JoinWithKills(3));
    PassTo(event->DateTimeEnd + 60);
    play.Step("open MainMenuWindow");
    play.WaitFor("EventLeaderboardRewardPopup");
    play.Run(1);
    server.Disturb("v1/game-event", {.isUnreachable = true});
    FindFirst<MonsterDefeatPersonalLeaderboardPart>()->OpenWithParam(event);
    DismissNotice();
    server.Disturb("v1/game-event", {.hasEmptyLists = true});
    TapAndWait("btnRetry");
    play.Shows("Nobody is ranked yet");

    server.Disturb("v1/game-event", {.isUnreachable = true});
    play.Tap("EventLeaderboardRewardPopup/btnClaim");
    DismissNotice();
    play.Hides("EventLeaderboardRewardPopup");
}

TEST_F(HuntScreens, APaidResultIsNotOfferedAgainWhenTheListCannotBeFetchedAfterIt) {
    PassTo(JoinWithKills(5000).DateTimeEnd + 60);
    Wait(EventGameManager::FetchAll());
    play.WaitFor("EventLeaderboardRewardPopup");
    play.Run(0.5);
    server.Disturb("v1/game-event/monster-event", {.status = 500});
    play.Tap("EventLeaderboardRewardPopup/btnClaim");
    play.WaitFor("Tap to continue");
    TapAndWait("RewardCollectedPopup/btnClose");
    play.Run(2);
    play.Hides("EventLeaderboardRewardPopup");
}

TEST_F(HuntScreens, AClaimRepeatsAFailedLoadAndPaysTheOwnRank) {
    const ModelApiMonsterDefeat event = JoinWithKills(5000);
    const int gems = Info()->gem;
    OpenResultOf(event);
    play.Tap("btnClaim");
    play.WaitFor("RewardCollectedPopup");
    EXPECT_EQ(Info()->gem, gems + 100);
    play.WaitFor("RewardCollectedPopup/txtHint");
    TapAndWait("RewardCollectedPopup/btnClose");
    play.Shows("Claimed");
}

TEST_F(HuntScreens, AClaimWithoutKillsIsExplainedAndCountsAsMade) {
    const ModelApiMonsterDefeat event = JoinWithKills(0);
    OpenResultOf(event);
    TapAndWait("btnClaim");
    play.Shows(noKillsMessage);
    TapAndWait("btnConfirm");
    play.Shows("Claimed");
    EXPECT_TRUE(Wait(API::APIGame->AllMonsterDefeatEvents()).at(0)->claimed);
}

} // namespace
