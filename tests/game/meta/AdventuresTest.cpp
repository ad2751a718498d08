/*
 * Drives the adventure screens from the list of modes into the towers and the weekly challenges,
 * against a local server whose clock and answers the tests control. OpenList prepares the progress
 * at the server before it enters the lobby, so the screens open with the wanted number of cleared
 * floors. From there the tests sweep, drag, start runs or let a deadline pass. They check the
 * texts on screen, the player's data and how often a request was sent.
 */
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentDataStorage.h"
#include "game/core/GameSceneManager.h"
#include "game/meta/menu/adventure/AdventureDetailLayout1.h"
#include "game/meta/menu/adventure/AdventureDetailLayout2.h"
#include "game/meta/menu/adventure/AdventureWindow.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/player/SceneData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "localserver/Runs.h"
#include "localserver/Scores.h"
#include "tests/game/meta/LobbyRig.h"

using namespace engine;
using namespace game;
using localserver::World;

namespace {

constexpr int pricklyDunes = 3, lanternTower = 101, weatherStair = 102;
constexpr auto allDungeons = "GET v2/game/all-dungeon";

struct AdventureScreens : LobbyRig, testing::Test {
    void OpenList(int clearedFloors = 0, int dungeon = lanternTower) {
        play.frameLength = 1.0 / 20;
        play.Step("unlock");
        // Progress has to be in place before the lobby opens. A tower then opens on the floor
        // after the last cleared one, so 1 cleared floor selects floor 2.
        ChangeAccount([&](auto& player) { localserver::ProgressIn(player, dungeon).UnlockedLevel = clearedFloors; });
        EnterLobby();
        TapAndWait("tabAdventure");
    }
    void TapAndWait(const std::string& thing) {
        play.Tap(thing);
        play.Run(1);
    }
    // Expects the message, closes it with the back key and makes sure that it is gone, so that a
    // message shown twice does not go unnoticed.
    void Dismiss(const std::string& message) {
        play.WaitFor(message);
        play.Run(0.5);
        play.Key("back");
        play.Run(0.5);
        play.Hides(message);
    }
    std::string TakeRewards() {
        play.WaitFor("Tap to continue");
        const std::string rewards = play.TextOf("RewardCollectedPopup/rewards");
        TapAndWait("RewardCollectedPopup/btnClose");
        return rewards;
    }
    void SetEnergy(int energy) {
        ChangeAccount([&](localserver::Account& player) { player.profile.energy = energy; });
    }
    /// Lets time pass until so many seconds before the next day or week.
    void ComeCloseToTheEndOf(int days, int seconds) {
        std::int64_t left = 0;
        server.Between([&](World&) {
            // A day ends at the next multiple of a day's seconds, and a week at the time that the
            // server gives. Any number of days other than 1 means the week.
            left = (days == 1 ? (World::Today() + 1) * localserver::day : World::ThisWeek().gone) - World::Now();
        });
        // The step takes hours: with 10,800 seconds left and 30 wanted, 10,770 / 3600 or about
        // 2.99 hours pass.
        play.Step(fmt::format("pass {}", static_cast<double>(left - seconds) / 3600));
        play.Step("renew");
    }
    // Counts from the start of the game. To learn what a single action sent, a test has to
    // subtract an earlier count.
    long Asked(const std::string& request) { return std::ranges::count(Requests(), request); }
};

TEST_F(AdventureScreens, ASweepTakesThePlaysThatAreLeftAndPaysEvenWhenTheRefreshFails) {
    OpenList(1);
    TapAndWait("The Lantern Tower");
    EXPECT_EQ(play.TextOf("btnChallenge"), "Challenge 3");
    // Five plays at 3 energy each make the 15 on the button.
    EXPECT_EQ(play.TextOf("btnSweep"), "5 Times Sweep 15");
    // The tower has opened on floor 2, which is not cleared yet and so cannot be swept. The tap on
    // Sweep Possible then selects floor 1.
    play.Tap("btnSweep");
    Dismiss("Level is not unlocked");

    TapAndWait("Sweep Possible");
    EXPECT_EQ(play.FindAll("firstRewards/tick").size(), 2);
    const auto gold = Info()->gold;
    play.Tap("1 Time Sweep");
    EXPECT_EQ(TakeRewards(), "1 30");

    // Four plays cost 4 x 3 = 12 energy, so 11 is refused and 12 is just enough.
    SetEnergy(11);
    play.Tap("4 Times Sweep");
    Dismiss("You don't have enough energy to play!\nDo you want to buy some energy?");
    SetEnergy(12);
    // Only the fetch of the player's data fails, not the sweep. The rewards must still be shown,
    // and the gold must rise by 5 x 30 = 150 over both sweeps.
    server.Disturb("v2/game/user-data", {.status = 500});
    play.Tap("4 Times Sweep");
    EXPECT_EQ(TakeRewards(), "4 120");
    EXPECT_EQ(Info()->gold, gold + 150);
    EXPECT_EQ(play.TextOf("btnSweep"), "0 Time Sweep 0");
    play.Tap("btnChallenge");
    Dismiss("You don't have enough sweep turn");
    // The sweeps that were refused for the floor, the energy or the missing plays never reached
    // the server.
    EXPECT_EQ(Asked("POST v2/game/claim-sweep-reward"), 2);
}

TEST_F(AdventureScreens, EachSweepGivesOnePieceOfTheRowsRarity) {
    OpenList(9, weatherStair);
    TapAndWait("The Weather Stair");
    play.Tap("5 Times Sweep");
    play.WaitFor("Tap to continue");
    // Five separate entries of one piece each are expected, not a single entry with an amount of
    // five.
    EXPECT_EQ(FindFirst<RewardCollectedPopup>()->Properties().equipments,
              RewardCollectedPopupProperties::Pairs(5, {231001, 1}));
}

TEST_F(AdventureScreens, ALockedTowerOnlyTellsWhatOpensIt) {
    // Progress in the dunes is set to nothing, and clearing them is what opens the tower.
    OpenList(0, pricklyDunes);
    EXPECT_EQ(play.FindAll("modes/txtLocked").size(), 1);
    play.Tap("Unlock when complete The Prickly Dunes");
    play.Run(1);
    play.Shows("Unlock when complete The Prickly Dunes");
    play.Hides("Challenge Possible");
    EXPECT_EQ(play.TextOf("btnChallenge"), "Locked 4");
    play.Tap("btnChallenge");
    Dismiss("Cannot Sweep");
    EXPECT_EQ(Asked("POST v2/game/new-game"), 0);
}

TEST_F(AdventureScreens, AResetThatTakesFloorsBackRebuildsTheTower) {
    ComeCloseToTheEndOf(1, 10);
    OpenList(3);
    TapAndWait("The Lantern Tower");
    play.Shows("Sweep Possible");
    ChangeAccount([](auto& player) { localserver::ProgressIn(player, lanternTower).UnlockedLevel = 0; });
    // Ten full seconds pass the deadline however much of the time the steps before have used up.
    play.Run(10);
    EXPECT_EQ(FindFirst<AdventureDetailLayout1>()->SelectedFloorIndex(), 1);
    play.Hides("Sweep Possible");
    play.Shows("Challenge Possible");
}

TEST_F(AdventureScreens, ADragSelectsTheFloorThatItStopsOn) {
    OpenList(9);
    TapAndWait("The Lantern Tower");
    const auto& tower = *FindFirst<AdventureDetailLayout1>();
    // A floor is 250 high and each drag starts where the last one ended: from 10 by -250 to 9,
    // then by -500 to 7. The drag by 1500 would go six floors up to 13, but stops at 10.
    for (auto [by, floor] : {std::pair(-250.f, 9), {-500.f, 7}, {1500.f, 10}}) {
        play.Drag("tower", {0, by}, 4);
        play.Run(1.5);
        EXPECT_EQ(tower.SelectedFloorIndex(), floor);
        EXPECT_NEAR(play.Find(fmt::format("{}F", floor)).rect->CanvasArea().Center().y,
                    play.Find("tower").rect->CanvasArea().Center().y, 50);
        // A sweep pays 20 gold plus 10 for each floor, which makes 110 on floor 9 and 90 on floor
        // 7.
        EXPECT_TRUE(play.TextOf("sweepRewards").ends_with(std::to_string(20 + 10 * floor))) << "its gold";
    }
}

TEST_F(AdventureScreens, ARunStartsOnTheNextFloorAndARefusedOneChangesNothing) {
    OpenList(2);
    TapAndWait("The Lantern Tower");
    const auto& choice = *ScriptableAdventureGameData::GetInstance();
    server.Disturb("v2/game/new-game", {.status = 500});
    play.Tap("btnChallenge");
    Dismiss("Notice");
    // A refused start must not leave a chosen level behind. The same tap later selects 3, the
    // floor after the two cleared ones.
    EXPECT_EQ(choice.SelectedStartLevel(), 0);

    server.Disturb("v2/game/new-game", {});
    play.Tap("btnChallenge");
    play.WaitUntil([] { return GameSceneManager::Instance().CurrentActiveScene == SceneNameType::GamePlay_Adventure; });
    EXPECT_EQ(choice.SelectedStartLevel(), 3);
    EXPECT_EQ(APIManager::Data().GameViewModel->SelectedDungeon->ID, lanternTower);
}

TEST_F(AdventureScreens, PlaysComeBackAtTheResetWithOneFetch) {
    OpenList(1);
    // The round that returns to the list comes first, because the next round begins with a tap on
    // the tower's entry there.
    for (const bool staysInTower : {false, true}) {
        SCOPED_TRACE(staysInTower);
        ComeCloseToTheEndOf(1, 30);
        SetEnergy(15);
        TapAndWait("The Lantern Tower");
        TapAndWait("Sweep Possible");
        play.Tap("5 Times Sweep");
        TakeRewards();
        if (!staysInTower) play.Key("back");
        play.Run(2);
        const std::string plays = staysInTower ? "txtPlays" : "modes/txtPlays[0]";
        EXPECT_TRUE(play.TextOf(plays).starts_with("Remaining Sweep Count: 0")) << play.TextOf(plays);

        // The count is taken just before the reset, so the comparison below shows that the
        // deadline causes exactly one fetch and not one for every view that counts down to it.
        const long fetches = Asked(allDungeons);
        play.Run(30);
        EXPECT_TRUE(play.TextOf(plays).starts_with("Remaining Sweep Count: 5")) << play.TextOf(plays);
        EXPECT_NE(play.TextOf(staysInTower ? plays : "modes/txtReset[0]").find("23:59:"), std::string::npos);
        EXPECT_EQ(Asked(allDungeons), fetches + 1);
    }
}

TEST_F(AdventureScreens, TheChallengesCountToTheSameDeadlineAsTheListAndReturnThereAtItsEnd) {
    // 93,909 seconds are 1 day, 2 hours, 5 minutes and 9 seconds. The extra 5 minutes let the
    // screens open without the text dropping to 1d 1h.
    ComeCloseToTheEndOf(7, 93'909);
    OpenList();
    EXPECT_TRUE(play.TextOf("modes/txtReset[2]").starts_with("Resets in 1d 2h"));
    play.Shows("Time Remaining");
    TapAndWait("The Trials");
    play.Shows("1d 2h");
    ComeCloseToTheEndOf(7, 3);
    play.Run(0.2);
    EXPECT_TRUE(play.TextOf("txtTime").starts_with("00:00:0"));
    play.WaitFor("Adventure Selection");
}

TEST_F(AdventureScreens, LastWeeksRanksArePaidOnceAndOnlyAnOpenChallengeWhoseDemandsAreMetStarts) {
    auto& challenges = APIManager::Data().GameViewModel->adventureChallengeConfigs();
    localserver::ChangePlayer(play, server, [&](World& world, localserver::Account& player) {
        for (int i : {0, 1}) {
            // The results go to the boards of the week before, as ranks are paid only after their
            // week is over.
            const auto board = fmt::format("challenge:{}:{}", challenges[i].challenge_id, World::ThisWeek().number - 1);
            Report(world, {.id = board, .lowestWins = true}, {.user_id = player.Id(), .value = 1, .finished = true});
        }
    });
    OpenList();
    const auto gems = Info()->gem;
    play.Tap("The Trials");
    EXPECT_EQ(TakeRewards(), "200 2");
    EXPECT_EQ(Info()->gem, gems + 200);
    TapAndWait("Trial 2");
    play.Shows("Trial 1 - No rush");

    DungeonGameViewModel& games = *APIManager::Data().GameViewModel;
    // The run is played through requests alone: started, then ended as won after 100 seconds,
    // which the ranking shows as 01:40.
    const auto run =
        Wait(games.PostNewGameAdventureV2("no-rush", APIManager::Data().VmListHero->SelectedHero()->HeroData->id));
    Wait(games.PostEndGameAdventureV2(run->id, 0, 100, true));
    play.Key("back");
    play.Run(1);
    TapAndWait("The Trials");
    // The second visit must not pay last week's ranks again.
    play.Hides("RewardCollectedPopup");
    play.Tap("btnChallenge");
    play.WaitFor("You must meet all conditions to participate in this challenge.");
    SetEnergy(4);
    // An old toast would still be on the screen when the next message is looked for.
    play.Run(2); // until the toast has gone
    play.Tap("btnChallenge");
    Dismiss("You don't have enough energy to play!\nDo you want to buy some energy?");

    TapAndWait("Trial 1");
    play.Shows("prize/goClaim");
    TapAndWait("btnLeaderboard");
    EXPECT_EQ(play.TextOf("own/txtTime"), "01:40");
    const auto ranking = Wait(games.GetAdventureV2RankByChallengeID("no-rush"));
    EXPECT_LT(ranking->list_ranks.back().time, 180) << "only wins are ranked";
}

TEST_F(AdventureScreens, TheRankingComesInPagesAndARowKeepsNothingOfAnother) {
    OpenList();
    TapAndWait("The Trials");
    auto ranking = std::make_shared<AdventureV2LeaderboardModel>();
    // 520 ranks fill ten pages of 50 and leave 20 for the eleventh. Rank 1 has 3725 seconds, shown
    // as 1:02:05, and the tag in the nickname must appear as plain text.
    for (int rank = 1; rank <= 520; ++rank) {
        auto user = std::make_shared<DataEventUser>(DataEventUser{.extra_data = {.nickname = "<b>Ann"}});
        ranking->list_ranks.push_back({.rank = rank, .user = user, .time = 3724 + rank});
    }
    auto& window = *FindFirst<AdventureDetailLayout2>();
    window.leaderboard->Open(ranking, window.info->config);
    play.Run(0.2);
    EXPECT_TRUE(play.TextOf("ranks").starts_with("<b>Ann Not participant 1:02:05 100 1 ")) << play.TextOf("ranks");
    play.Hides("own");
    play.Hides("btnPrevious");
    // The chosen page stands in the middle where it can: a tap on 5 gives 3 to 7, then 7 gives 5
    // to 9 and 9 gives 7 to 11. Choosing 11 moves nothing, as there are no pages beyond it.
    for (auto [tapped, pages] : {std::pair("btnNext", "1 2 3 4 5"),
                                 {"pages[4]", "3 4 5 6 7"},
                                 {"pages[4]", "5 6 7 8 9"},
                                 {"pages[4]", "7 8 9 10 11"},
                                 {"pages[4]", "7 8 9 10 11"}}) {
        play.Tap(tapped);
        play.Run(0.1);
        EXPECT_EQ(play.TextOf("pages"), pages);
        play.Hides("ranks/tile");
    }
    play.Shows("501");
    EXPECT_EQ(window.leaderboard->scroller->Count(), 20);
    play.Hides("btnNext");

    window.leaderboard->Open(nullptr, window.info->config);
    Dismiss("Nobody has won this challenge yet");
    play.Shows("btnLeaderboard"); // the back key has closed only the ranking
}

TEST_F(AdventureScreens, EachFailedRequestIsToldOfOnceAndASlowWayBackIsNotLost) {
    OpenList();
    server.Disturb("v2/game/all-dungeon", {.isUnreachable = true});
    play.Tap("The Lantern Tower");
    Dismiss("Notice");
    const long fetches = Asked(allDungeons);
    play.Run(10);
    play.Hides("Notice");
    // One more request may go out by itself, but it must not bring up a second notice.
    EXPECT_LE(Asked(allDungeons), fetches + 1);

    // The tower asks again by itself while the way back is still waiting for its answer.
    server.Disturb("v2/game/all-dungeon", {.delay = 8});
    play.Key("back");
    // The limit of 9 seconds lies just above the delay of 8, so the way back has to finish with
    // the late answer and without another key press.
    play.WaitFor("Adventure Selection", 9);
    server.Disturb("v2/game/all-dungeon", {});
    play.Run(1);

    // The order of the rows matters. Without the user data the list stays open, so The Trials can
    // be tapped again. A failed claim still opens the challenges, where the last two buttons are.
    for (auto [path, control] : {std::pair("v2/adventure-v2/user-data", "The Trials"),
                                 {"v2/adventure-v2/rank/claim-reward", "The Trials"},
                                 {"v2/adventure-v2/rank/no-rush", "btnLeaderboard"},
                                 {"v2/adventure-v2/new-game", "btnChallenge"}}) {
        SCOPED_TRACE(path);
        server.Disturb(path, {.isUnreachable = true});
        play.Tap(control);
        Dismiss("Notice");
        server.Disturb(path, {});
    }
    play.Key("back");
    play.WaitFor("Adventure Selection");
}

TEST_F(AdventureScreens, TheListHasItsPicturesAgainWhenTheShopAboveItIsClosed) {
    OpenList();
    TapAndWait("btnAdd[1]");
    play.Key("back");
    play.Run(1);
    const auto* cell = FindFirst<AdventureModeSelectionItem>();
    // The cell must exist and be active before its picture is read, so the test stops here if the
    // list did not come back.
    ASSERT_TRUE(cell && cell->IsActive());
    EXPECT_TRUE(cell->imageAdventureMode->picture);
}

} // namespace
