#include "engine/security/Password.h"
#include "engine/ui/Text.h"
#include "game/player/ScriptableUserData.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "localserver/MakerAccounts.h"
#include "tests/game/meta/LobbyRig.h"
#include "tests/game/meta/MenuScreens.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

/// Players who share a device.
struct SharedDevice : MenuRig, testing::Test {
    /// So that everything of this player would be known again on a screen.
    void Mark(const std::string& name, int gold) {
        localserver::ChangePlayer(play, server, [&](auto&, localserver::Account& account) {
            account.profile.extra_data->nickname = name;
            account.profile.gold = gold;
        });
        Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
    }
    void LogOut() {
        play.Tap("btnProfile");
        play.Run(0.6);
        play.Tap("btnLogout");
        play.Run(0.6);
        play.Tap("\"Ok\"");
        play.WaitFor("btnLoginAsGuest", 30);
        play.Run(1);
        EXPECT_EQ(play.TextOf("ipfLogin").find("@"), std::string::npos);
    }
    void SignIn(bool isNew) {
        play.Tap("btnLogin");
        play.WaitFor("btnTapToPlay");
        SkipAirdropNews();
        play.Run(1);
        play.Tap("btnTapToPlay");
        if (isNew) { // with heroes to meet
            play.WaitFor("Skip all", 30);
            play.Tap("Skip all");
            play.Run(2);
            play.Tap("btnBackMainMenu");
            play.Run(2);
        }
        play.WaitFor("btnBattle", 30);
        play.Run(1);
        battleButton = &play.Find("btnBattle");
    }
    /// The text on the screen that holds this one; empty when there is none.
    static std::string TextWith(const std::string& part) {
        for (const engine::Text* text : engine::FindAll<engine::Text>()) {
            const std::string& shown = text->text;
            if (shown.find(part) != shown.npos) return shown;
        }
        return "";
    }
    template <class T>
    void Wait(const engine::Task<T>& task) {
        play.WaitUntil([&] { return !task.IsRunning(); });
    }
};

TEST_F(SharedDevice, ShowsNobodyWhatIsAnothersAndKeepsEachTheirOwn) {
    Mark("Marigold", 7654321);
    const std::string gold = play.TextOf("HeaderBarPanel/gold"), email = Info()->email, makerId = Info()->kovex_id;
    server.Between([&](localserver::World& world) {
        world.Edit<localserver::MakerAccount>(makerId).password =
            engine::HashPassword("secret", engine::PasswordCost::Least);
    });
    play.Step("join g1");
    for (const MenuScreen& screen : menuScreens) { // so that all is known that the game could remember
        Approach(screen);
        Enter(screen);
        play.Run(0.6);
        ReturnToLobby();
    }
    const int hero = APIManager::Data().VmListHero->SelectedHero()->HeroData->id;
    EXPECT_NE(TextWith("Marigold"), "");
    EXPECT_NE(TextWith(gold), "");
    const std::vector<int> unlocked = ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds;
    EXPECT_FALSE(unlocked.empty());
    ScriptableUserData::GetInstance()->SaveData();
    LogOut();

    play.Step("account");
    SignIn(true);
    EXPECT_TRUE(ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds.empty());
    EXPECT_NE(APIManager::Data().VmListHero->SelectedHero()->HeroData->id, hero);
    EXPECT_FALSE(SdkGuildHelper::HasGuild());
    play.Step("unlock");
    play.Step("open MainMenuWindow");
    play.Run(3);
    for (const MenuScreen& screen : menuScreens) {
        SCOPED_TRACE(screen.name);
        Approach(screen);
        Enter(screen);
        play.WaitFor(screen.content);
        play.Run(0.6);
        EXPECT_EQ(TextWith(gold), "");
        if (!screen.name.ends_with("Ranking") && !screen.name.ends_with("Players")) EXPECT_EQ(TextWith("Marigold"), "");
        ReturnToLobby();
    }
    ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds = {1};
    ScriptableUserData::GetInstance()->SaveData();
    LogOut();

    play.Type("ipfLogin", email);
    play.Type("ipfPassword", "secret");
    SignIn(false);
    EXPECT_EQ(ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds, unlocked);
    EXPECT_EQ(APIManager::Data().VmListHero->SelectedHero()->HeroData->id, hero);
}

TEST(Login, LastsThroughTwoWeeksInTheLobby) {
    for (const std::string player : {"member", "guest"}) {
        SCOPED_TRACE(player);
        GameRig game;
        game.play.frameLength = 0.2;
        game.play.Step(player);
        const int id = game.Info()->id;
        if (player == "member") game.play.Step("join g1");
        for (int day = 0; day < 14; day++) {
            game.PassTime(24h);
            game.play.Run(5);
        }
        game.play.Hides("ConfirmPopup");
        game.play.Tap("btnMail");
        game.play.WaitFor("lstMails[0]");
        game.play.Key("back");
        game.play.Run(1);
        if (player == "member") {
            game.play.Tap("btnGuild");
            game.play.WaitFor("card/txtName");
            EXPECT_TRUE(SdkGuildHelper::HasGuild());
            game.play.Key("back");
            game.play.Run(1);
        }
        game.play.Step("start campaign");
        game.play.Step("autoplay 120 lose");
        game.play.Hides("ConfirmPopup");
        EXPECT_EQ(game.Info()->id, id);
    }
}

TEST(Guest, IsGreetedByNameUntilAnAccountIsLinked) {
    LobbyRig game;
    const int first = game.Info()->id;
    const std::string name = game.Info()->GetName();
    auto toLogin = [&] {
        SpecialExtensionGame::GoToInitSource();
        game.play.WaitFor("btnLoginAsGuest", 30);
        game.play.Run(1);
    };
    auto playOn = [&](const std::string& guest) {
        game.play.Tap("Play on as " + guest);
        game.play.WaitFor("btnTapToPlay");
        game.play.Run(0.5);
    };
    toLogin();
    playOn(name);
    EXPECT_EQ(game.Info()->id, first);

    game.EnterLobby();
    game.play.Tap("btnProfile");
    game.play.Run(0.6);
    game.play.Tap("btnConnectId");
    game.play.Run(0.6);
    game.play.Step("account");
    game.play.Tap("link/btnLogin");
    game.play.Run(3);
    EXPECT_FALSE(game.Info()->kovex_id.empty());
    toLogin();
    game.play.Shows("PLAY AS GUEST");
    game.PlayAsGuest();
    EXPECT_NE(game.play.TextOf("ConfirmPopup").find(name), std::string::npos);
    EXPECT_EQ(game.Info(), nullptr) << "the device's id opens nothing";

    game.play.Tap("New guest");
    game.play.WaitFor("btnTapToPlay");
    const int second = game.Info()->id;
    EXPECT_NE(second, first);
    const std::string secondName = game.Info()->GetName();
    toLogin();
    playOn(secondName);
    EXPECT_EQ(game.Info()->id, second);
}

} // namespace
