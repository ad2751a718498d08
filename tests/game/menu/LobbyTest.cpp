/*
 * Checks what the lobby shows to a new guest and to a player with a history, and how it copes with
 * requests that fail. LobbyRig logs the guest in and stops in front of the lobby. A test can
 * therefore change the account or disturb a request first and then call EnterLobby, which loads
 * the result. The last test works on the character display alone.
 */
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "localserver/World.h"
#include "tests/game/menu/LobbyRig.h"

using namespace game;

namespace {

/// Gives the player a maker account and a history.
void MakeRich(LobbyRig& rig) {
    const int id = rig.Info().id;
    // Changes the account at the server without telling the game, so it has to run before
    // EnterLobby. The values return as text in the lobby: rarity 3 as EPIC, for instance, and
    // UnlockedLevel 3 as 3/5.
    rig.server.Between([id](localserver::World& world) {
        localserver::Account& player = *world.FindAccount(id);
        player.profile.kovex_id = "maker-1";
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
    });
}

TEST(Lobby, ShowsANewGuestWhatThereIs) {
    LobbyRig rig;
    rig.EnterLobby();
    EXPECT_EQ(rig.play.TextOf("txtPlayerName"), fmt::format("User {}", rig.Info().id));
    EXPECT_EQ(rig.play.TextOf("txtHeroName"), "Hỏa Mai");
    EXPECT_EQ(rig.play.TextOf("chapter"), "Chapter 1 The Night Orchard 0/5");
    rig.play.Shows("btnGifts/badge");
    rig.play.Shows("btnWorldBoss");
    for (const char* entry : {"btnGuild", "btnRanking", "btnRenting", "btnEvents", "btnGuildSeason"}) {
        rig.play.Hides(entry); // they need a maker account
    }
    EXPECT_EQ(rig.errors, "");
}

TEST(Lobby, ShowsAnOldPlayerWhatHasBeenWon) {
    LobbyRig rig;
    MakeRich(rig);
    rig.EnterLobby();
    EXPECT_EQ(rig.play.TextOf("txtPlayerName"), "Nguyễn Minh Đức");
    EXPECT_EQ(rig.play.TextOf("gold/amount"), "128,450");
    EXPECT_EQ(rig.play.TextOf("energy/amount"), "48/100");
    EXPECT_EQ(rig.play.TextOf("heroCard/rarity"), "EPIC");
    EXPECT_EQ(rig.play.TextOf("chapter/txtProgress"), "3/5");
    for (const char* entry : {"btnGuild", "btnRanking", "btnRenting", "btnEvents", "btnGuildSeason"}) {
        rig.play.Shows(entry);
    }
    EXPECT_EQ(rig.errors, "");
}

TEST(Lobby, EveryEntryAnswers) {
    LobbyRig rig;
    MakeRich(rig);
    rig.EnterLobby();
    int tapped = 0;
    for (engine::Button* entry : engine::FindFirst<MainMenuWindow>()->GetAllInChildren<engine::Button>()) {
        const std::string name = entry->Name();
        SCOPED_TRACE(name);
        rig.play.Tap(name);
        rig.play.Run(0.5);
        // Either a toast or a popup counts as an answer. The popup is cancelled at once, so that
        // it does not cover the next button.
        const bool hasAnswer = rig.play.IsShown("ToastNew") || rig.play.IsShown("ConfirmPopup");
        EXPECT_TRUE(hasAnswer) << "nothing happened";
        if (rig.play.IsShown("ConfirmPopup")) rig.play.Tap("Cancel");
        // The pause lets a toast disappear. One that lingered would pass for the answer of the
        // next button.
        rig.play.Run(2);
        ++tapped;
    }
    // Without a lower bound the test would also pass if the search found no buttons at all.
    EXPECT_GE(tapped, 20);
    EXPECT_EQ(rig.errors, "");
}

TEST(Lobby, OneFailedEventHidesNoneOfTheOthers) {
    LobbyRig rig;
    rig.server.Disturb("v1/game-event/monster-event", {.status = 500});
    rig.EnterLobby();
    EXPECT_EQ(engine::FindFirst<MainMenuWindow>()->canvasGroupBtnRight->alpha, 1);
    rig.play.Shows("btnWorldBoss");
    rig.play.Shows("btnMysticalShop");
}

TEST(Lobby, OpensAfterAllWhenTheServerIsBack) {
    LobbyRig rig;
    rig.server.Disturb("v1/daily-reward/today", {.status = 500});
    rig.EnterLobby();
    // The failed daily reward keeps the whole lobby closed. Once the server has recovered, the
    // message is confirmed with Ok and the lobby must open without a new login.
    rig.play.Hides("btnBattle");
    rig.server.Recover();
    rig.play.TapAt({20, 20});
    rig.play.Run(1);
    rig.play.Tap("Ok");
    rig.play.WaitFor("btnBattle");
}

TEST(Lobby, TheLastHeroThatWasAskedForStandsThere) {
    LobbyRig rig;
    rig.EnterLobby();
    auto& visual = *engine::FindFirst<CharVisualComponent>();
    // The three requests are started without waiting for one another, so their loading overlaps.
    // However they finish, only the character of the last call may remain.
    Start(visual.ShowCharacter(101002, {}));
    Start(visual.ShowCharacter(101003, {}));
    Start(visual.ShowCharacter(0, {}));
    rig.play.Run(0.5);
    const auto& shown = visual.characterHolder->Children();
    // A second child would be a character left over from an earlier request. The check has to stop
    // the test here, as the next line reads the first child.
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0]->Name(), "AnhTuyet_00");
    EXPECT_EQ(visual.characterHolder->GetTransform().LocalScale().x, 1);
}

} // namespace
