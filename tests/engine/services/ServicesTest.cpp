#include "engine/services/Services.h"
#include "engine/core/Loop.h"
#include "engine/device/Files.h"
#include "engine/services/StoreReceipt.h"
#include "engine/services/local/LocalServices.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

/// A start of the game that writes down what the services tell it.
struct Game : Watched {
    explicit Game(const std::filesystem::path& profile) : app({.profile = profile, .virtualTime = true}) {
        services->store.onPurchased.Add(this, [this](const StoreProduct& product) {
            bool isPaid = StoreReceipt::Check(product.receipt, localServices->store.settings.receiptKey).has_value();
            heard.push_back(product.id + (isPaid ? " paid" : " ordered"));
        });
        services->store.onFailed.Add(
            this, [this](const StoreProduct& product, PurchaseFailure reason, const std::string&) {
                heard.push_back(fmt::format("{} failed {}", product.id, static_cast<int>(reason)));
            });
        Start(services->store.Open({{"gems"}, {"energy"}, {"skin", ProductKind::NonConsumable}}));
        Run(1);
    }

    void Run(double seconds) { app.GetLoop().Run(seconds); }

    std::vector<std::string> WhatComesOf(const std::string& id) {
        heard.clear();
        services->store.Buy(id, "ann");
        Run(2);
        return std::exchange(heard, {});
    }

    App app;
    std::vector<std::string> heard;
};

using Heard = std::vector<std::string>;

TEST(Store, ReportsAPurchaseUntilItIsConfirmed) {
    TestFolder profile;
    {
        Game game(profile.path);
        EXPECT_EQ(game.WhatComesOf("gems"), Heard{"gems paid"});
        EXPECT_EQ(game.WhatComesOf("gems"), Heard{"gems failed 1"}) << "already pending";
    }
    {
        Game game(profile.path);
        EXPECT_EQ(game.heard, Heard{"gems paid"}) << "the game ended before the server had granted it";
        services->store.Confirm("gems");
        EXPECT_EQ(game.WhatComesOf("gems"), Heard{"gems paid"}) << "used up, so bought again";
        services->store.Confirm("gems");
        EXPECT_EQ(game.WhatComesOf("skin"), Heard{"skin paid"});
        services->store.Confirm("skin");
        EXPECT_EQ(game.WhatComesOf("skin"), Heard{"skin failed 6"}) << "owned for good";
    }
    Game game(profile.path);
    EXPECT_EQ(game.heard, Heard{});
    EXPECT_NE(services->store.Find("skin")->receipt, "");
    EXPECT_EQ(services->store.Find("gems")->receipt, "");
}

TEST(Store, FailsAndDefersAsItsSettingsSay) {
    Game game("");
    LocalStore& store = localServices->store;
    store.settings.failures["energy"] = PurchaseFailure::PaymentDeclined;
    store.settings.deferred = {"gems"};
    EXPECT_EQ(game.WhatComesOf("energy"), Heard{"energy failed 5"});
    EXPECT_EQ(game.WhatComesOf("unknown"), Heard{"unknown failed 2"});
    EXPECT_EQ(game.WhatComesOf("gems"), Heard{"gems ordered"});
    EXPECT_TRUE(store.IsDeferred("gems"));
    store.PayDeferred("gems");
    EXPECT_EQ(game.heard, Heard{"gems paid"});
}

TEST(Store, AReceiptCantBeForged) {
    std::string text = StoreReceipt{"order 1", "gems"}.Sign("key");
    EXPECT_EQ(StoreReceipt::Check(text, "key")->product, "gems");
    EXPECT_FALSE(StoreReceipt::Check(text, "other key"));
    EXPECT_FALSE(StoreReceipt::Check("x" + text, "key"));
    EXPECT_FALSE(StoreReceipt::Check("", ""));
}

TEST(Ads, EndAsTheirUnitSays) {
    Game game("");
    localServices->ads.settings.outcomes = {
        {"early", AdOutcome::ClosedEarly}, {"stuck", AdOutcome::FailsToOpen}, {"none", AdOutcome::FailsToLoad}};
    struct Case {
        std::string unit;
        Heard heard;
    };
    for (const Case& each : {Case{"shop", {"reward", "closed"}}, Case{"early", {"closed"}}, Case{"stuck", {"failed"}},
                             Case{"none", {"no ad"}}}) {
        Heard heard;
        auto watch = [&]() -> Task<> {
            std::shared_ptr<Ad> ad;
            try {
                ad = co_await services->ads.Load(AdKind::Rewarded, each.unit);
            } catch (const std::runtime_error&) {
                heard.push_back("no ad");
                co_return;
            }
            ad->onRewarded.Add(&game, [&] { heard.push_back("reward"); });
            ad->onClosed.Add(&game, [&] { heard.push_back("closed"); });
            ad->onFailedToOpen.Add(&game, [&] { heard.push_back("failed"); });
            ad->Show();
            EXPECT_FALSE(ad->CanShow());
        };
        Start(Launch(watch));
        game.Run(3);
        EXPECT_EQ(heard, each.heard) << each.unit;
    }
}

TEST(RemoteConfig, ServesTheProfilesFileOnceItIsActivated) {
    TestFolder profile;
    Game game(profile.path);
    RemoteConfig& config = services->remoteConfig;
    Start(config.SetDefaults({{"version", "{\"dev\":null}"}}));
    ReplaceFile(profile.path / "remote-config.json", R"({"version": {"dev": {"android": "1.2.10"}}, "motto": "hi"})");
    Task<> fetch = config.Fetch();
    game.Run(0.1);
    EXPECT_TRUE(fetch.IsDone());
    EXPECT_EQ(config.Text("version"), "{\"dev\":null}");
    EXPECT_TRUE(config.Activate().Result());
    EXPECT_EQ(config.Text("version"), R"({"dev":{"android":"1.2.10"}})");
    EXPECT_EQ(config.Text("motto"), "hi");

    ReplaceFile(profile.path / "remote-config.json", "{\"version\": ");
    fetch = config.Fetch(60);
    game.Run(0.1);
    EXPECT_TRUE(fetch.IsDone()) << "what was just fetched is new enough";
    fetch = config.Fetch();
    game.Run(0.1);
    EXPECT_THROW(fetch.Result(), std::runtime_error);
    EXPECT_FALSE(config.LastFetchSucceeded());
    EXPECT_EQ(config.Text("motto"), "hi");
}

} // namespace
