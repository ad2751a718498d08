#include "engine/device/Device.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UiInput.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/World.h"
#include "tests/game/flow/GameRig.h"

using namespace game;

namespace {

TEST(GameSteps, ChangeTheServersStateClockAndReach) {
    GameRig game;
    game.play.Step("member");
    EXPECT_NE(game.Info()->kovex_id, "");
    const auto gold = game.Info()->gold;
    game.play.Step("give 401002 700");
    EXPECT_EQ(game.Info()->gold, gold + 700);

    auto serverTime = [&] {
        std::int64_t now = 0;
        game.server.Between([&](localserver::World& world) { now = world.Now(); });
        return now;
    };
    const std::int64_t before = serverTime();
    game.play.Step("pass 2");
    EXPECT_NEAR(serverTime() - before, 2 * 3600, 1);

    game.play.Step("offline");
    EXPECT_ANY_THROW(game.Wait(APIManager::Data().VmMyInfo->UpdateNickName("Annie")));
    game.play.Step("online");
    auto fetched = game.Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
    EXPECT_NE(fetched->name, "Annie");
    EXPECT_NO_THROW(game.Wait(APIManager::Data().VmMyInfo->UpdateNickName("Annie")));
}

TEST(GameSteps, TheMonkeyNoticesALoadingScreenThatNobodyCloses) {
    GameRig game;
    game.play.Step("guest");
    EXPECT_THROW(game.play.Step("open Nothing"), engine::PlayFailure);
    game.play.Step("monkey 0");
    SpecialExtensionUI::ShowApiLoadingScreen();
    EXPECT_THROW(game.play.Step("monkey 0"), engine::PlayFailure);
}

TEST(GameSteps, ThePlayerComesHomeFromARunAndFromALogout) {
    GameRig game;
    game.play.Step("member");
    const int player = game.Info()->id;
    game.play.Step("start campaign");
    game.play.Step("home");
    SpecialExtensionGame::GoToInitSource();
    game.play.Step("home");
    EXPECT_TRUE(game.play.CanTap("btnBattle"));
    EXPECT_EQ(game.Info()->id, player);
}

TEST(Desk, ThePlayerSignsInWithoutTheMouse) {
    GameRig game;
    game.ComeToLogin();
    for (const char* key : {"tab", "enter"}) {
        game.play.Type("ipfLogin", "ann@orchard.vn");
        game.play.Key(key);
        ASSERT_TRUE(engine::uiInput->Focused());
        EXPECT_EQ(engine::uiInput->Focused()->Name(), "ipfPassword");
    }
    engine::uiInput->Feed(engine::TextEvent{"lychee7"});
    game.play.Key("enter");
    game.play.Run(1);
    EXPECT_EQ(std::ranges::count(game.Requests(), "POST api/auth/login"), 1);
}

TEST(Desk, TheWaitForTheBrowserOffersItsLinkAndLasts) {
    GameRig game;
    game.ComeToLogin();
    game.play.Tap("btnRegister");
    game.Run(70);
    game.play.Shows("Go on in your browser");
    game.play.Tap("btnCopyLink");
    EXPECT_EQ(engine::device->Clipboard(), engine::device->OpenedUrls().at(0));
    game.play.Tap("ApiLoadingScreen/btnCancel");
    game.play.WaitUntilGone("ApiLoadingScreen");
}

} // namespace
