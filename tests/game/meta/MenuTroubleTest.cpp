#include "game/session/DungeonGameViewModel.h"
#include "tests/game/meta/MenuScreens.h"

namespace {

struct MenuTrouble : MenuRig, testing::Test {
    /// Opens each screen while the server has the trouble. After `check` the screen is left alone, and then left.
    void ForEachScreen(localserver::Trouble trouble, const std::function<void(const MenuScreen&)>& check) {
        for (const MenuScreen& screen : menuScreens) {
            if (!screen.fetches && !trouble.isUnreachable) continue; // once shows that it needs no server
            SCOPED_TRACE(screen.name);
            Approach(screen);
            server.Disturb("", trouble);
            Enter(screen);
            play.Run(0.6);
            EXPECT_NO_THROW(screen.fetches ? check(screen) : play.Shows(screen.content));
            ExpectAtMostOneRequestASecond();
            if (!trouble.isUnreachable) server.Recover(); // the way back would wait for a slow server
            ASSERT_NO_THROW(ReturnToLobby());
            server.Recover();
        }
    }
    void ExpectAtMostOneRequestASecond() {
        constexpr std::size_t seconds = 4;
        const std::size_t before = Requests().size();
        app.GetLoop().Run(seconds, 0.4);
        EXPECT_LE(Requests().size() - before, seconds) << Requests().back();
    }
    bool SaysToWait() {
        return !engine::playSteps->whatBlocks().empty() || play.IsShown("state/waiting") ||
               play.IsShown("card/loading") || play.IsShown("Loading the world boss…");
    }
};

TEST_F(MenuTrouble, EveryScreenSaysSoWhenTheServerIsDown) {
    ForEachScreen({.isUnreachable = true}, [&](const MenuScreen& screen) {
        play.WaitUntil([&] { return play.IsShown("ConfirmPopup") || play.IsShown("btnRetry"); });
    });
}

TEST_F(MenuTrouble, BackLeadsOutOfEveryWindowAfterTheServerHasGoneDown) {
    const MenuScreen windows[]{{.way = {"btnBattle"}, .content = "btnBattle"},
                               {.way = {"btnWorldBoss"}, .content = "btnBattle"},
                               {.way = {"tabAdventure", "The Lantern Tower"}, .content = "The Trials"},
                               {.way = {"tabAdventure", "The Trials"}, .content = "The Lantern Tower"}};
    for (const MenuScreen& window : windows) {
        SCOPED_TRACE(window.way.back());
        Approach(window);
        server.Disturb("", {.isUnreachable = true});
        play.Key("back");
        play.WaitFor("ConfirmPopup");
        play.Run(0.6);
        play.Tap("btnConfirm");
        play.Run(0.6);
        EXPECT_FALSE(play.IsShown("ConfirmPopup"));
        play.Shows(window.content);
        ASSERT_NO_THROW(ReturnToLobby());
        play.Shows("btnQuests");
        ExpectAtMostOneRequestASecond();
        server.Recover();
    }
}

TEST_F(MenuTrouble, EveryScreenSaysToWaitForASlowServerAndThenShowsItsAnswer) {
    ForEachScreen({.delay = 1.8}, [&](const MenuScreen& screen) {
        play.WaitUntil([&] { return SaysToWait() || play.IsShown(screen.content); }, 1);
        play.WaitFor(screen.content, 15);
    });
}

TEST_F(MenuTrouble, EveryScreenSaysSoWhenItsListIsEmpty) {
    ForEachScreen({.hasEmptyLists = true}, [&](const MenuScreen& screen) {
        play.WaitFor(screen.whenEmpty.empty() ? screen.content : screen.whenEmpty, 2);
    });

    // The challenges come with the login.
    server.Disturb("v2/adventure-v2/game-data", {.hasEmptyLists = true});
    Wait(game::APIManager::Data().GameViewModel->FetchAdventureChallenges());
    Approach({.way = {"tabAdventure", "The Trials"}});
    play.WaitFor("There are no challenges yet");
    ReturnToLobby();
}

} // namespace
