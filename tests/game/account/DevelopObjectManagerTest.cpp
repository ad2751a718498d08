/*
 * Checks how settings from the operators keep players out of the game: by a forced update or by
 * maintenance. Each rig starts with a JSON text as its remote settings, loads them as a production
 * build and then lets the tests ask the manager and look at the dialogs on screen.
 */
#include "game/account/services/DevelopObjectManager.h"

#include "engine/device/Device.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/AppVersion.h"
#include "game/core/AppVersionInfo.h"
#include "tests/game/flow/ConfiguredDevice.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

/// A player in front of screens, and operators who have changed some settings.
struct OperatorsRig : ConfiguredDevice, ScreenRig {
    // The configured device is the first base because the screen rig needs its path.
    explicit OperatorsRig(std::string_view settings) : ConfiguredDevice(settings), ScreenRig(path) {
        APIManager::Config().Environment = VersionEnvironment::Env::Production;
        Start(RemoteConfigService::Init());
        play.Run(0.1);
    }
};

TEST(UpdateCheck, KnowsOnlyVersionsOfThreeNumbersOrMore) {
    for (const char* text : {"", "1.2", "1..3", "1.2.3.", "1.2.3.beta"}) {
        EXPECT_THROW(AppVersionInfo::GetAppVersionFromString(text), std::invalid_argument) << text;
    }
}

TEST(UpdateCheck, StopsOnlyOlderVersions) {
    struct Case {
        const char *newest, *own;
        bool isStopped;
    };
    // Numbers are compared as numbers, from the left: 10 is newer than 9, and 3 is older than 10.
    // A fourth number is ignored, and 1200 in the third place doesn't outweigh a higher second
    // one.
    for (Case each : {Case{"1.2.10", "1.2.9", true}, Case{"1.3.0", "1.10.0", false}, Case{"1.2.9.4", "1.2.9", false},
                      Case{"1.0.1200", "1.1.0", false}}) {
        // Doubled braces are literal ones for the formatter; the single pair takes the version.
        OperatorsRig rig(
            fmt::format(R"({{"version": {{"production": {{"android": {{"version": "{}"}}}}}}}})", each.newest));
        appVersion->name = each.own;
        EXPECT_EQ(DevelopObjectManager::CheckForUpdate(), each.isStopped) << each.newest;
        rig.play.Run(2);
        EXPECT_EQ(rig.play.IsShown("New version is available, please update!"), each.isStopped);
        if (!each.isStopped) continue;
        rig.play.Tap("Update");
        rig.play.Run(2);
        EXPECT_EQ(engine::device->OpenedUrls().size(), 1);
        rig.play.Shows("New Update Available!"); // there is no way around it
    }
}

TEST(UpdateCheck, FailsWhenNobodySaysWhichVersionIsTheNewest) {
    // The version entry has no production part, so there is nothing to compare with and the check
    // throws. Forced development mode answers false with the same settings.
    OperatorsRig rig(R"({"version": {}})");
    EXPECT_THROW(DevelopObjectManager::CheckForUpdate(), std::runtime_error);
    APIManager::Config().forceDev = true;
    EXPECT_FALSE(DevelopObjectManager::CheckForUpdate());
}

TEST(MaintenanceCheck, KeepsPlayersOutWhileItLasts) {
    OperatorsRig rig(R"({"maintaining_mode": {"production": {"android": true, "message": "Back at noon"}},
                         "guild_maintaining_mode": {"production": {"android": false, "message": "No guilds"}}})");
    EXPECT_FALSE(DevelopObjectManager::CheckGuildMaintainingMode());
    EXPECT_TRUE(DevelopObjectManager::CheckForMaintainMode());
    rig.play.Run(1);
    // The back key must not close the message, and there is no button that would.
    rig.play.Key("back");
    rig.play.Run(1);
    rig.play.Shows("Back at noon");
    rig.play.Hides("Ok");
}

} // namespace
