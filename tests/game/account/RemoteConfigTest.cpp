#include "engine/core/Paths.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"
#include "game/account/services/RemoteConfigService.h"
#include "tests/AppRig.h"
#include "tests/game/flow/ConfiguredDevice.h"

using namespace game;

namespace {

TEST(RemoteConfig, AnUnreadableSettingKeepsItsValueAndHoldsUpNobody) {
    ConfiguredDevice device(R"({"version": "{broken", "maintaining_mode": {"production": {"android": true}}})");
    AppRig rig(device.path);
    EXPECT_EQ(RemoteConfigService::Get<RemoteConfigVersionModel>(), nullptr);
    EXPECT_NE(rig.log.find("RemoteConfigType Version not found."), std::string::npos);

    EXPECT_FALSE(rig.Wait(RemoteConfigService::Init()));
    EXPECT_NE(rig.log.find("version: "), std::string::npos);
    auto version = RemoteConfigService::Get<RemoteConfigVersionModel>();
    EXPECT_FALSE(version->production);
    EXPECT_TRUE(RemoteConfigService::Get<RemoteConfigMaintenanceModel>()->production.android);
    EXPECT_THROW(rig.Wait(RemoteConfigService::FetchAsync()), std::runtime_error);

    device.SetRemoteConfig(R"({"version": {"production": {"android": {"version": "1.2.10"}}}})");
    rig.Wait(RemoteConfigService::FetchAsync());
    EXPECT_FALSE(version->production); // who keeps a record has it unchanged
    EXPECT_EQ(RemoteConfigService::Get<RemoteConfigVersionModel>()->production->android->version, "1.2.10");
}

TEST(RemoteConfig, EverythingThatCostsMoneyIsAtTheStore) {
    ConfiguredDevice device("{}");
    AppRig rig(device.path);
    ASSERT_TRUE(rig.Wait(RemoteConfigService::Init()));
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
