#include "engine/core/Faults.h"
#include "game/flow/MainMenuSceneController.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/CatchUp.h"
#include "game/session/DayViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

/// A maker account and a history.
void MakeRich(localserver::Account& player) {
    player.profile.kovex_id = "maker-1";
    player.profile.ref_code = "LYCHEE";
    player.profile.extra_data->nickname = "Nguyễn Minh Đức";
    player.profile.gold = 128'450;
    player.profile.energy = 48;
    HeroDataModel& hero = player.heroes[0];
    hero.ingame_id = 101003;
    hero.level = 12;
    hero.rarity = 3;
    DungeonPlayHistoryModel& chapter = player.dungeons.emplace_back();
    chapter.CampaignID = 1;
    chapter.UnlockedLevel = 3;
}

TEST(Lobby, ShowsANewGuestWhatThereIs) {
    LobbyRig game;
    game.EnterLobby();
    EXPECT_EQ(game.play.TextOf("txtPlayerName"), fmt::format("User {}", game.Info()->id));
    EXPECT_EQ(game.play.TextOf("txtHeroName"), "Hỏa Mai");
    EXPECT_EQ(game.play.TextOf("chapter"), "Chapter 1 The Night Orchard 0/5");
    game.play.Shows("btnGifts/badge");
    game.play.Shows("btnWorldBoss");
    for (const char* entry : {"btnGuild", "btnRanking", "btnRenting", "btnEvents"}) {
        game.play.Hides(entry); // they need a maker account
    }
    game.play.Tap("btnGuildSeason");
    game.play.WaitFor("You need to connect to Kovex ID first to be able to use this feature");
    EXPECT_EQ(game.Mistakes(), "");
}

TEST(Lobby, ShowsAnOldPlayerWhatHasBeenWon) {
    LobbyRig game;
    game.ChangeAccount(MakeRich);
    game.EnterLobby();
    EXPECT_EQ(game.play.TextOf("txtPlayerName"), "Nguyễn Minh Đức");
    EXPECT_EQ(game.play.TextOf("gold/amount"), "128,450");
    EXPECT_EQ(game.play.TextOf("energy/amount"), "48/100");
    EXPECT_EQ(game.play.TextOf("heroCard/rarity"), "EPIC");
    EXPECT_EQ(game.play.TextOf("chapter/txtProgress"), "3/5");
    for (const char* entry : {"btnGuild", "btnRanking", "btnRenting", "btnEvents", "btnGuildSeason"}) {
        game.play.Shows(entry);
    }
    EXPECT_EQ(game.Mistakes(), "");
}

/// Every screen has a button of its own, so these tell what is open.
static std::vector<engine::Button*> ShownButtons() {
    return engine::FindAll<engine::Button>();
}

TEST(Lobby, EveryEntryAnswers) {
    std::optional<LobbyRig> game;
    auto enterAnew = [&] {
        game.emplace().ChangeAccount(MakeRich);
        game->EnterLobby();
    };
    enterAnew();
    std::vector<std::string> entries;
    for (auto* entry : engine::FindFirst<MainMenuWindow>()->GetAllInChildren<engine::Button>()) {
        entries.push_back(entry->Name());
    }
    EXPECT_GE(entries.size(), 20);

    for (const std::string& entry : entries) {
        SCOPED_TRACE(entry);
        const auto lobby = ShownButtons();
        game->play.Tap(entry);
        game->play.Run(0.5);
        EXPECT_TRUE(game->play.IsShown("ToastNew") || ShownButtons() != lobby) << "nothing happened";
        if (ShownButtons() != lobby) game->play.Key("back");
        game->play.Run(2);
        EXPECT_EQ(game->Mistakes(), "");
        if (ShownButtons() != lobby) enterAnew();
    }
}

static engine::Task<> FailToOpen(MenuRequest request) {
    co_await engine::NextFrame();
    throw std::runtime_error("the shelves are empty");
}

TEST(Lobby, AScreenWithAnOpenerOpensOnlyThroughIt) {
    LobbyRig game;
    game.EnterLobby();
    constexpr UINameType screen = UINameType::Toast;
    auto& manager = *engine::FindFirst<MainMenuUiManager>();
    engine::FaultWatch faults;
    SpecialExtensionUI::ShowAfWindow(screen);
    EXPECT_EQ(faults.Take(), "No manager opens Toast as a window");
    game.Mistakes();
    manager.listResWindow.push_back(screen);

    menuRoutes->AddWindow(screen, FailToOpen);
    SpecialExtensionUI::ShowAfWindow(screen);
    game.play.WaitFor("ConfirmPopup");
    EXPECT_FALSE(manager.GetWindow(screen));

    menuRoutes->AddWindow(screen, *menuRoutes->Find(UINameType::ListHeroWindow, false));
    SpecialExtensionUI::ShowAfWindow(screen);
    EXPECT_TRUE(manager.GetWindow(screen));
}

TEST(Lobby, IsLeftWithoutAFailureWhileRequestsAreUnderWay) {
    struct Case {
        const char* name;
        std::function<void(LobbyRig&)> before, after; // around going back to the start
    };
    auto nothing = [](LobbyRig&) {};
    const Case cases[] = {
        {"while it loads",
         [](LobbyRig& game) {
             game.play.Tap("btnTapToPlay");
             game.play.WaitUntil([] { return engine::FindFirst<MainMenuSceneController>() != nullptr; });
             game.play.Run(1.0 / 60);
         },
         nothing},
        {"the server refuses what is under way",
         [](LobbyRig& game) {
             game.EnterLobby();
             game.server.Disturb("v1/", {.status = 401, .delay = 0.2});
             Start(APIManager::Data().VmListHero->ReloadHeroList());
         },
         nothing},
        {"it asks for the hero in its last frames", &LobbyRig::EnterLobby,
         [](LobbyRig&) { APIManager::Data().VmListHero->SelectedHero(); }},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        LobbyRig game;
        each.before(game);
        SpecialExtensionGame::GoToInitSource();
        each.after(game);
        game.play.Run(0.1);
        game.server.Recover();
        game.play.WaitFor("btnLoginAsGuest");
        game.play.Run(1);
        EXPECT_EQ(game.Mistakes(), "");
        game.play.Hides("ConfirmPopup");
    }
}

TEST(Lobby, HasItsHeroFromTheFirstLookOn) {
    LobbyRig game;
    game.server.Disturb("", {.delay = 0.5});
    game.play.Tap("btnTapToPlay");
    game.play.WaitFor("btnBattle", 30);
    EXPECT_EQ(game.play.TextOf("txtHeroName"), "Hỏa Mai");
}

TEST(Lobby, AQuestThatIsFinishedInAPopupOrArrivesLateLightsItsDot) {
    LobbyRig game;
    game.EnterLobby();
    auto finish = [&](int count) {
        game.ChangeAccount([count](localserver::Account& player) {
            localserver::Counter(player, "quest:open_game", localserver::Per::Day) = count;
        });
    };
    for (const int done : {1, 0}) {
        game.play.Step("open SettingWindow");
        finish(done);
        game.play.Key("back");
        game.play.Run(1);
        EXPECT_EQ(game.play.IsShown("btnQuests/badge"), done == 1);
    }
    finish(1);
    game.Wait(CatchUp());
    game.play.Run(1);
    game.play.Shows("btnQuests/badge");
}

TEST(Lobby, LoadsOnceWhenThePlayerComesIn) {
    LobbyRig game;
    game.EnterLobby();
    const std::vector<std::string> requests = game.Requests();
    for (const char* request : {"GET v1/airdrop-event/config", "GET v1/equipment/my", "GET v1/game-event/all-event"}) {
        EXPECT_EQ(std::ranges::count(requests, request), 1) << request;
    }
}

TEST(Lobby, OneFailedEventHidesNoneOfTheOthers) {
    LobbyRig game;
    game.server.Disturb("v1/game-event/monster-event", {.status = 500});
    game.EnterLobby();
    EXPECT_EQ(engine::FindFirst<MainMenuWindow>()->canvasGroupBtnRight->alpha, 1);
    game.play.Shows("btnWorldBoss");
    game.play.Shows("btnMysticalShop");
}

TEST(Lobby, OpensAfterAllWhenTheServerIsBack) {
    for (const char* path : {"v1/daily-reward/today", "v1/hero/my"}) {
        SCOPED_TRACE(path);
        LobbyRig game;
        game.server.Disturb(path, {.status = 500});
        game.EnterLobby();
        game.play.Hides("btnBattle");
        game.server.Recover();
        game.play.TapAt({20, 20});
        game.play.Run(1);
        game.play.Tap("Ok");
        game.play.WaitFor("btnBattle");
        EXPECT_EQ(game.play.TextOf("txtHeroName"), "Hỏa Mai");
    }
}

TEST(Lobby, OpensAlsoWhenTheDayTurnsMeanwhile) {
    LobbyRig game;
    game.server.Disturb("v1/online-gift/today", {.delay = 3});
    game.EnterLobby();
    onNewDay->Post();
    game.play.Run(5);
    game.play.Shows("btnBattle");
}

TEST(Lobby, SaysOnceThatTheConnectionIsLost) {
    LobbyRig game;
    game.EnterLobby();
    game.server.Disturb("v1/hero", {.isUnreachable = true});
    for (int request = 0; request < 2; request++) Start(APIManager::Data().VmListHero->FetchSelectedHero());
    game.play.Run(2);
    game.play.Shows("Internet connection lost. Please check the connection and try again.");
    EXPECT_EQ(game.play.FindAll("ConfirmPopup").size(), 1);
}

TEST(Lobby, LateAnswersDontCoverWhatThePlayerHasOpenedSince) {
    GameRig game;
    game.ComeToLogin();
    game.PlayAsGuest();
    game.play.WaitFor("btnTapToPlay");
    localserver::ChangePlayer(game.play, game.server, [](auto&, localserver::Account& player) { MakeRich(player); });
    game.server.Disturb("v1/airdrop-event/config", {.delay = 5});
    game.play.Tap("btnTapToPlay");
    game.play.Run(2);
    game.server.Disturb("v2/world-boss/list", {.delay = 4});
    game.play.Tap("btnWorldBoss");
    game.play.Tap("btnBattle");
    game.play.Run(6);
    game.play.Shows("Chapter Selection");
    game.play.Hides("The airdrop is on!");
    game.server.Recover();
    game.play.Key("back");
    game.play.WaitFor("The airdrop is on!");
}

TEST(Lobby, TheLastHeroThatWasAskedForStandsThere) {
    LobbyRig game;
    game.EnterLobby();
    auto& visual = *engine::FindFirst<CharVisualComponent>();
    Start(visual.ShowCharacter(101002, {}));
    Start(visual.ShowCharacter(101003, {}));
    Start(visual.ShowCharacter(0, {}));
    game.play.Run(0.5);
    const auto& shown = visual.characterHolder->Children();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0]->Name(), "AnhTuyet_00");
    EXPECT_EQ(visual.characterHolder->GetTransform().LocalScale().x, 1);
}

} // namespace
