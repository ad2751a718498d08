/*
 * Buys shop packages against a scripted server and compares what the player would see, gathered in
 * one string, with what is expected. ShopRig loads the shop list and the ads first, then collects
 * error popups, rewards and the two outcomes of a purchase in the order they come. Payment with
 * game items ends within Buy, while an ad or the store lets Buy return first and brings the
 * outcome later. The server's answers change between purchases, to show which failures the player
 * is told of and which must not undo a purchase. The last two tests log out with work under way.
 */
#include "game/session/ShopViewModel.h"

#include "engine/assets/Assets.h"
#include "engine/services/local/LocalServices.h"
#include "game/account/ads/AdService.h"
#include "game/account/payments/PurchaseProductEventData.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/session/APIData.h"
#include "game/session/SessionServices.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

struct ShopRig : BackendRig {
    // This body answers the requests that get no Answer of their own. It holds the fields of a
    // purchase and of a receipt check, so both succeed until a test changes the answer.
    ShopRig() : BackendRig(R"({"data": {"id": 3, "processed": true}})") {
        Answer("/v1/my/info", R"({"data": {"id": 7, "energy": 100, "extra_data": {"air_bridge_id": "known"}}})");
        // One entry for each way to pay, and some for the limits. coin_1 is listed twice on
        // purpose: a duplicate id must neither stop the list from loading nor spoil the purchase.
        Answer(shopPath, R"({"data": {"bundleDatas": [
            {"id": "growth_package", "useAd": true, "adItemName": "coin_0"},
            {"id": "coin_1", "useGameItem": true},
            {"id": "coin_1", "name": "once too often"},
            {"id": "gem_1", "playStoreProductCode": "gems", "price": 1.5},
            {"id": "gold_package", "limit": 1, "all_time": {"purchased_count": 1}},
            {"id": "equipment_pack", "limit": 1}]}})");
        errorScreens->showConfirm = [this](const ErrorPopup& popup) { seen += popup.message + "\n"; };
        sessionServices->showReward = [this](const ShopBundleDataModel& bundle) { seen += "got " + bundle.Id + "\n"; };
        auto& bus = APIEventManager::Dispatcher();
        // Takes the place of the store. The listener keeps the data of the last purchase event,
        // and the tests call its callbacks themselves to play each outcome.
        bus.RegisterListener(EventID::PurchaseIapProduct, &outside, &Outside::OnPurchase);
        // The class has to be known before the asset of that type is loaded in the next statement.
        engine::classes->Add<ScriptableAdUnitConfig>();
        engine::SceneObject::Create("Ads").AddComponent<AdService>().unitConfigs =
            engine::Assets::Load<ScriptableAdUnitConfig>("ScriptableObjects/ScriptableAdUnitConfig");
        Wait(Shop().FetchShopList());
        Run(); // until the ads are loaded
    }
    ShopViewModel& Shop() { return *APIManager::Data().ShopViewModel; }

    /// What the player saw since the last call.
    std::string Seen() {
        // The loop runs first, so that popups and rewards still on their way are counted in. The
        // exchange then empties the record, so each expectation sees just its own step.
        app.GetLoop().Run(1, 0.1);
        return std::exchange(seen, "");
    }
    /// Buys it as the lobby does.
    std::string Buy(EnumShopPackage bundle) {
        // Waiting covers the call itself, not an ad or a store order that it starts. For those the
        // result is still empty here, and the callbacks add to it later.
        Wait(Shop().PostBuyTriggerPackage(bundle, [this] { seen += "done\n"; }, [this] { seen += "failed\n"; }));
        return Seen();
    }
    // The server does reply, but with text that is not JSON, so the failure comes from reading the
    // answer.
    void Break(const std::string& path) { Answer(path, "senseless"); }

    struct Outside : engine::Watched {
        void OnPurchase(std::shared_ptr<PurchaseProductEventData> data) { order = data; }
        std::shared_ptr<PurchaseProductEventData> order;
    };
    static constexpr const char* shopPath = "/v1/shop/all";
    Outside outside;
    std::string seen;
};

TEST(ShopPackages, AreOfferedWhenTheyAreOnSale) {
    ShopRig rig;
    auto& shop = rig.Shop();
    EXPECT_TRUE(shop.IsHavePackage(EnumShopPackage::growth_package));
    EXPECT_FALSE(shop.IsHavePackage(EnumShopPackage::hero_pack));
    // A package bought as often as its limit allows is still reported as present. The next line
    // asks for one that has a limit but no purchase count, and gets null.
    EXPECT_TRUE(shop.IsHavePackage(EnumShopPackage::gold_package));
    EXPECT_EQ(shop.GetItemPackage(EnumShopPackage::equipment_pack), nullptr);
    // An empty list takes away what was there before, so the purchase below fails, and without a
    // popup.
    shop.FilterShopList({});
    EXPECT_FALSE(shop.IsHavePackage(EnumShopPackage::growth_package));
    EXPECT_EQ(rig.Buy(EnumShopPackage::coin_1), "failed\n");
}

TEST(ShopPackages, ArePaidWithGameItems) {
    ShopRig rig;
    EXPECT_EQ(rig.Buy(EnumShopPackage::coin_1), "got coin_1\ndone\n");
    // The purchase itself still succeeds. Only the list that is read afterwards is broken, and
    // that must not turn a paid purchase into a failed one.
    rig.Break(ShopRig::shopPath);
    EXPECT_EQ(rig.Buy(EnumShopPackage::coin_1), "got coin_1\ndone\n") << "only the shop can't be shown anew";
    // Showing the reward comes after the payment, so an exception from it must not reach the
    // failure callback.
    sessionServices->showReward = [](auto&) { throw std::runtime_error("no such item"); };
    EXPECT_EQ(rig.Buy(EnumShopPackage::coin_1), "done\n") << "else the player would pay once more";
    // Replaces the default answer, which the purchase request uses. The shop path keeps its own
    // broken one.
    rig.server.Between([&] { rig.answer = {{.status = 400, .body = R"({"statusCode": 400, "message": "No gold"})"}}; });
    EXPECT_EQ(rig.Buy(EnumShopPackage::coin_1), "failed\n[400] - No gold\n");
}

TEST(ShopPackages, ArePaidByWatchingAnAdToItsEnd) {
    ShopRig rig;
    // The key coin_0 is the adItemName of growth_package in the list above. Buy shows nothing yet,
    // as the ad is still playing, and the two seconds that follow let it end.
    auto watch = [&](engine::AdOutcome outcome) {
        engine::localServices->ads.settings.outcomes["coin_0"] = outcome;
        EXPECT_EQ(rig.Buy(EnumShopPackage::growth_package), "");
        rig.Run(2);
        return rig.Seen();
    };
    EXPECT_EQ(watch(engine::AdOutcome::ClosedEarly), "You didn't finish the reward ads\n");
    // An ad that was closed early must not lead to a purchase request.
    EXPECT_EQ(rig.Count("/v1/shop/buy"), 0);
    EXPECT_EQ(watch(engine::AdOutcome::Watched), "done\n");
    rig.server.Between(
        [&] { rig.answer = {{.status = 400, .body = R"({"statusCode": 400, "message": "Sold out"})"}}; });
    // Unlike the purchase with game items, a refusal after an ad brings the popup alone, without
    // the failure callback.
    EXPECT_EQ(watch(engine::AdOutcome::Watched), "[400] - Sold out\n") << "the player has watched it for nothing";

    // The ad that is already loaded still plays. The outcome strikes the one loaded after it, so
    // the next purchase finds no ad and says so at once.
    watch(engine::AdOutcome::FailsToLoad); // the next one
    EXPECT_EQ(rig.Buy(EnumShopPackage::growth_package), "Cannot watch ads for now!\nPlease try again later\n");
}

TEST(ShopPackages, ArePaidInTheStore) {
    ShopRig rig;
    engine::StoreProduct gems{.id = "gems"};
    // Each call starts a new purchase and returns the data of its event. Nothing is seen until one
    // of its callbacks is called.
    auto order = [&] {
        EXPECT_EQ(rig.Buy(EnumShopPackage::gem_1), "");
        return rig.outside.order;
    };
    EXPECT_EQ(order()->productId, "gems");
    order()->successCallback(gems);
    EXPECT_EQ(rig.Seen(), "got gem_1\ndone\n");
    order()->errorReasonCallback(nullptr, engine::PurchaseFailure::PaymentDeclined);
    EXPECT_EQ(rig.Seen(), "Payment Declined\n");
    // The same callback picks its message by the type of the error: this one shows its own text, a
    // backend error with status 0 is told as a lost connection, and another exception gets the
    // general text.
    order()->ourErrorCallback(gems, ProcessingIAPTooLong("Soon"));
    EXPECT_EQ(rig.Seen(), "Soon\n");
    order()->ourErrorCallback(gems, BackendRequestException(0, "no answer"));
    EXPECT_EQ(rig.Seen(), "Internet connection lost. What you have paid for will arrive once you are online.\n");
    order()->ourErrorCallback(gems, std::runtime_error("receipt"));
    EXPECT_EQ(rig.Seen(), "An error has occurred when processing purchase!\n");

    // Keeps an order of the former session, whose store answer comes only after the next player
    // has logged in.
    auto late = order();
    APIManager::ClearLogout();
    rig.LogIn("next");
    // Counted after the login, so that its own requests don't blur the comparison.
    auto requests = rig.requests.size();
    late->successCallback(gems);
    EXPECT_EQ(rig.Seen(), "");
    EXPECT_EQ(rig.requests.size(), requests) << "the next player bought nothing";
}

TEST(Shop, ChecksOfReceiptsNeverCancelEachOther) {
    ShopRig rig;
    // Both checks are started before either is awaited, so the second runs into the first and the
    // logout into both. Each must still bring its answer, since a receipt stands for money already
    // paid.
    auto first = rig.Shop().PostVerifyIapReceipt("one", "PLAY_STORE");
    auto second = rig.Shop().PostVerifyIapReceipt("two", "PLAY_STORE");
    APIManager::ClearLogout();
    EXPECT_TRUE(rig.Wait(first)->processed);
    EXPECT_TRUE(rig.Wait(second)->processed);
}

} // namespace
