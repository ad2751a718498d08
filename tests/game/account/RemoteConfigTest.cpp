#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Paths.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"
#include "game/account/services/RemoteConfigService.h"
#include "tests/engine/ProfileFolder.h"

using namespace game;

namespace {

struct Operators {
    explicit Operators(std::string_view settings) { Set(settings); }
    ~Operators() { engine::Log::SetSink(sink); }

    /// What they want to have different from the settings that ship.
    void Set(std::string_view settings) { engine::ReplaceFile(profile.path / "remote-config.json", settings); }
    template <class T>
    T Wait(const engine::Task<T>& task) {
        app.GetLoop().Run(0.1);
        return task.Result();
    }

    ProfileFolder profile;
    engine::App app{{.profile = profile.path, .virtualTime = true}};
    std::string log;
    engine::Log::Sink sink =
        engine::Log::SetSink([this](engine::Log::Level, std::string_view line) { log.append(line) += "\n"; });
};

TEST(RemoteConfig, AnUnreadableSettingKeepsItsValueAndHoldsUpNobody) {
    Operators operators(R"({"version": "{broken", "maintaining_mode": {"production": {"android": true}}})");
    EXPECT_EQ(RemoteConfigService::Get<RemoteConfigVersionModel>(), nullptr);
    EXPECT_NE(operators.log.find("RemoteConfigType Version not found."), std::string::npos);

    EXPECT_FALSE(operators.Wait(RemoteConfigService::Init()));
    EXPECT_NE(operators.log.find("version: "), std::string::npos);
    auto version = RemoteConfigService::Get<RemoteConfigVersionModel>();
    EXPECT_FALSE(version->production);
    EXPECT_TRUE(RemoteConfigService::Get<RemoteConfigMaintenanceModel>()->production.android);
    EXPECT_THROW(operators.Wait(RemoteConfigService::FetchAsync()), std::runtime_error);

    operators.Set(R"({"version": {"production": {"android": {"version": "1.2.10"}}}})");
    operators.Wait(RemoteConfigService::FetchAsync());
    EXPECT_FALSE(version->production); // who keeps a record has it unchanged
    EXPECT_EQ(RemoteConfigService::Get<RemoteConfigVersionModel>()->production->android->version, "1.2.10");
}

TEST(RemoteConfig, EverythingThatCostsMoneyIsAtTheStore) {
    Operators operators("{}");
    ASSERT_TRUE(operators.Wait(RemoteConfigService::Init()));
    auto products = RemoteConfigService::Get<RemoteConfigIapModel>()->android.value();
    auto shop = engine::Json::Parse(*engine::ReadFile(engine::Paths::Assets() / "localserver" / "shop.json"));
    int sold = 0;
    for (const engine::Json& bundle : shop["bundles"].Items()) {
        std::string product = bundle["playStoreProductCode"].Text();
        if (product.empty()) continue;
        EXPECT_EQ(std::ranges::count(products.consumable, product), 1) << product;
        sold++;
    }
    EXPECT_GT(sold, 0);
}

} // namespace
