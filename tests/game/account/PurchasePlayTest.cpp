#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/ShopViewModel.h"
#include "tests/TestFolder.h"
#include "tests/game/flow/GameRig.h"

using namespace game;

namespace {

/// A guest who has just come in.
struct Guest : GameRig {
    explicit Guest(const std::filesystem::path& device) : GameRig(device) {
        play.WaitFor("LoginWindow");
        play.Run(2);
        if (play.IsShown("terms")) play.Tap("terms/btnAccept");
        if (play.IsShown("btnLoginAsGuest")) {
            play.Tap("btnLoginAsGuest");
            play.Tap("guestNotice/btnAccept");
        }
        play.Run(4);
    }
    /// Two orders at once.
    void BuyGems() {
        ShopViewModel& shop = *APIManager::Data().ShopViewModel;
        for (const char* bundle : {"diamond_01", "diamond_5"}) shop.PostBuyIAP(shop.DicShopItemById.at(bundle));
    }
    int Gems() { return APIManager::Data().VmMyInfo->MyInfo()->gem; }
};

TEST(StorePurchases, ArriveOnceWheneverTheGameEnds) {
    auto buyAndRestart = [](localserver::Trouble trouble, double seconds) {
        TestFolder device;
        int before = 0;
        {
            Guest game(device.path);
            before = game.Gems();
            game.server.Disturb("v1/shop/verify", trouble);
            game.BuyGems();
            game.play.Run(seconds);
        }
        return Guest(device.path).Gems() - before;
    };
    int bought = buyAndRestart({}, 10);
    EXPECT_GT(bought, 0);
    EXPECT_EQ(buyAndRestart({.status = 500}, 2), bought) << "paid, but not granted";
    EXPECT_EQ(buyAndRestart({.delay = 20}, 2), bought) << "granted, but the game hasn't heard of it";
}

} // namespace
