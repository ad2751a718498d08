// Everything that is sold for money or for an ad, with the check of the payment failing in every way: who pays is
// charged once, hears once that the goods will come, and sees them once.
#include "engine/device/Device.h"
#include "engine/services/Services.h"
#include "engine/services/local/LocalServices.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/session/SpecialExtensionGame.h"
#include "localserver/Account.h"
#include "localserver/World.h"
#include "tests/TestFolder.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

using Steps = std::vector<const char*>;

struct Offer {
    const char* name;
    const char* bundle;
    const char* check; // the request that asks for the goods
    Steps way;         // from the lobby to its button
    Steps purchase;    // also the second time, as long as the goods are not there

    bool IsForMoney() const { return std::string_view(check) != "v1/shop/buy"; }
    bool IsOnPage() const { return std::string_view(check) == "v1/shop/verify-razer"; }
};

const Offer offers[]{
    {"Gems",
     "diamond_01",
     "v1/shop/verify-iap",
     {"tap tabShop", "run 1", "tap tabs/Tab[5]", "run 1"},
     {"tap \"0.99 USD\""}},
    {"LimitedPack",
     "jungle_package_01",
     "v1/shop/verify-iap",
     {"tap tabShop", "run 1", "tap tabs/Tab[1]", "run 1"},
     {"tap \"2.99 USD\""}},
    {"DailyPack",
     "daily_pack_3",
     "v1/shop/verify-iap",
     {"tap btnOffers", "run 1", "tap tabDaily", "run 1"},
     {"tap pack3/btnBuy"}},
    {"LobbyPack", "special_pack_day_7", "v1/shop/verify-iap", {"tap btnDay7Pack", "run 1"}, {"tap btnBuy"}},
    {"AirdropPass",
     "battle_pass_1",
     "v1/shop/verify-iap",
     {"tap btnAirdrop", "run 1", "tap btnJoin", "run 2", "back", "tap btnBattlePass", "run 1", "tap btnUnlock",
      "run 1"},
     {"tap btnBuy"}},
    {"PaymentPage", "razer_item_1", "v1/shop/verify-razer", {"open ShopRazerWindow"}, {"tap \"4.99 USD\"", "run 1"}},
    {"Ad",
     "gem_1",
     "v1/shop/buy",
     {"tap tabShop", "run 1", "tap tabs/Tab[5]", "run 1"},
     {"tap GemItem[0]/btnBuy", "run 3"}},
};

enum class Meanwhile { Nothing, Restart, Logout };

struct Failure {
    const char* name;
    localserver::Trouble trouble;
    Meanwhile meanwhile = Meanwhile::Nothing;
};

constexpr int refused = 400;

const Failure failures[]{{"Refused", {.status = refused}},
                         {"LostLine", {.isUnreachable = true}},
                         {"LostAnswer", {.drops = true}},
                         {"Slow", {.delay = 40}},
                         {"Status500", {.status = 500}},
                         {"Status503", {.status = 503}},
                         {"Status507", {.status = 507}},
                         {"Status429", {.status = 429}},
                         {"PageInPlaceOfAnswer", {.isNoJson = true}},
                         {"RestartBeforeTheServerActs", {.status = 500}, Meanwhile::Restart},
                         {"RestartAfterwards", {.drops = true}, Meanwhile::Restart},
                         {"LogoutBeforeTheServerActs", {.isUnreachable = true}, Meanwhile::Logout},
                         {"LogoutAfterwards", {.delay = 8}, Meanwhile::Logout}};

/// One start of the game by a player who reads and closes every message.
struct Customer : GameRig, engine::Watched {
    explicit Customer(const std::filesystem::path& device) : GameRig(device) {
        play.frameLength = 0.25;
        APIEventManager::Dispatcher().RegisterListener(EventID::OpenWindow, this, &Customer::OnOpenWindow);
    }
    void OnOpenWindow(const OpenWindowEventData& opened) {
        if (opened.windowType == UINameType::RewardCollectedPopup) goods++;
    }

    void Do(const Steps& steps) {
        for (const char* step : steps) {
            SCOPED_TRACE(step);
            play.Step(step);
        }
    }
    void PlayOn(double seconds) {
        for (double left = seconds; left > 0; left -= 1) {
            play.Run(1);
            if (play.CanTap("ConfirmPopup/btnConfirm")) {
                heard += play.TextOf("ConfirmPopup/txtMessage") + "\n";
                play.Tap("ConfirmPopup/btnConfirm");
            } else if (play.CanTap("\"Tap to continue\"")) {
                play.Key("back");
            }
        }
    }
    int Promises() {
        int promises = 0;
        for (std::size_t at = heard.find(" will "); at != heard.npos; at = heard.find(" will ", at + 1)) promises++;
        return promises;
    }

    int goods = 0;
    std::string heard;
};

class PaidGoods : public testing::TestWithParam<int> {
protected:
    void Try(const Offer& offer) {
        SCOPED_TRACE(offer.name);
        TestFolder device;
        std::optional<Customer> game(std::in_place, device.path);
        game->Do({"seed 1", "member", "run 1"});
        game->Do(offer.way);
        game->server.Disturb(offer.check, failure.trouble);
        Purchase(*game, offer);
        std::int32_t player = game->Info()->id;

        if (failure.trouble.status == refused) {
            game->PlayOn(60);
            EXPECT_EQ(game->goods, 0);
            // On the payment page it means that nobody has paid yet.
            EXPECT_EQ(std::ranges::count(game->heard, '\n'), offer.IsOnPage() ? 0 : 1) << game->heard;
            return;
        }
        if (failure.meanwhile == Meanwhile::Nothing) {
            game->PlayOn(60);
            EXPECT_EQ(game->Promises(), 1) << game->heard;
            if (game->goods == 0) TryAgain(*game, offer);
            game->server.Recover();
        } else if (failure.meanwhile == Meanwhile::Logout) {
            game->play.Run(3);
            SpecialExtensionGame::GoToInitSource();
            game->play.Run(10);
            game->server.Recover();
            game->play.Step("home");
        } else {
            game->play.Run(3);
            game.reset();
            game.emplace(device.path);
            game->play.WaitFor("btnTapToPlay");
            game->play.Run(1);
            game->play.Tap("btnTapToPlay");
        }
        game->PlayOn(70);
        // Who logs out while the goods for an ad are on their way finds them in the account.
        const bool isUnseen =
            !offer.IsForMoney() && failure.meanwhile == Meanwhile::Logout && failure.trouble.delay > 0;
        EXPECT_EQ(game->goods, isUnseen ? 0 : 1) << game->heard;
        EXPECT_EQ(engine::services->store.Find("diamond_01")->receipt, "");
        game->server.Between([&](localserver::World& world) {
            EXPECT_EQ(
                localserver::Counter(world.Edit<localserver::Account>(player), "ever:" + std::string(offer.bundle)), 1);
        });
    }

    const Failure& failure = failures[GetParam()];

private:
    static void Purchase(Customer& game, const Offer& offer) {
        game.Do(offer.purchase);
        if (offer.IsOnPage()) game.play.Step("pay");
    }

    /// The offer may still be there, but isn't sold again. And nothing storms the server.
    static void TryAgain(Customer& game, const Offer& offer) {
        const std::size_t asked = game.Requests().size();
        game.PlayOn(60);
        EXPECT_LT(game.Requests().size(), asked + 10);
        const std::size_t pages = engine::device->OpenedUrls().size();
        const std::size_t ads = engine::localServices->ads.shown.size();
        try {
            game.Do(offer.purchase);
        } catch (const engine::PlayFailure&) { // it is no longer offered
        }
        game.PlayOn(5);
        EXPECT_EQ(engine::device->OpenedUrls().size(), pages);
        EXPECT_EQ(engine::localServices->ads.shown.size(), ads);
        const auto& log = engine::localServices->store.asked;
        EXPECT_LE(std::ranges::count_if(log, [](const std::string& line) { return line.starts_with("buy "); }), 1);
    }
};

/// Each failure with another offer.
TEST_P(PaidGoods, AreSettledOnce) {
    ASSERT_NO_THROW(Try(offers[GetParam() % std::size(offers)]));
}

// `.ci/run` runs this one, too.
TEST_P(PaidGoods, DISABLED_OfEveryKindAreSettledOnce) {
    for (const Offer& offer : offers) ASSERT_NO_THROW(Try(offer));
}

INSTANTIATE_TEST_SUITE_P(, PaidGoods, testing::Range<int>(0, std::size(failures)),
                         [](const auto& info) { return std::string(failures[info.param].name); });

} // namespace
