/*
 * Checks which attribution reports leave the game, and when, by logging in against a local server
 * and reading what the local attribution service was sent. The rig sets the channel first and then
 * initialises the tracking three times, as after failed starts, so any listener or timer
 * registered twice would show up as a doubled report. Play time lives in the stored user info,
 * which the tests preset to just below five minutes.
 */
#include "engine/services/local/LocalServices.h"
#include "game/account/tracking/ApiTracking.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/core/FactoryHelper.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "tests/localserver/ServerRig.h"

using namespace game;

namespace {

struct AttributionRig : ServerRig {
    AttributionRig() {
        FactoryHelper::Setup({AddCoreProducts, AddAccountProducts});
        engine::localServices->attribution.settings.result = engine::Json::Object({{"attributedChannel", "lanterns"}});
        for (int retry = 0; retry < 3; retry++) Start(AttributionInstance::Instance().Init());
    }
    void Enter() {
        LogIn();
        Wait(FactoryApi::Get<ApiTracking>()->Init());
    }
    void Post(const char* name) {
        PostAttributionEvent({.eventName = name});
        app.GetLoop().Run(0.1);
    }
    // Each name is followed by a space, the last one too, so expected texts end with one.
    std::string Sent() {
        std::string names;
        for (auto& report : engine::localServices->attribution.sent) names += report.category + " ";
        return names;
    }
};

TEST(Attribution, TellsFirstTimesOnceHoweverOftenTheStartWasRetried) {
    AttributionRig rig;
    rig.Enter();
    for (const char* name : {"first_open", "all_login", "first_open", "all_login"}) rig.Post(name);
    EXPECT_EQ(rig.Sent(), "first_open all_login all_login ");
}

TEST(Attribution, ASecondLoginDoesNotCountTheMinutesTwice) {
    AttributionRig rig;
    // A reference into the storage, so the check at the end reads the value that has been counted
    // on meanwhile.
    std::int64_t& seconds = FactoryStorage::Get<StorageUserInfo>()->Get().TimePassed;
    seconds = 290;
    for (int login = 0; login < 2; login++) {
        rig.Enter();
        AttributionInstance::Instance().TrackingTimePass();
    }
    // 290 and 9.5 seconds stay below the mark of 300. Two counters at once would have passed it
    // here.
    rig.app.GetLoop().Run(9.5);
    EXPECT_EQ(rig.Sent(), "");
    rig.app.GetLoop().Run(1);
    EXPECT_EQ(seconds, 300);
    EXPECT_EQ(rig.Sent(), "first_5m_gameplay ");
}

TEST(Attribution, AMinuteMarkThatTheServerMissedIsToldLater) {
    AttributionRig rig;
    FactoryStorage::Get<StorageUserInfo>()->Get().TimePassed = 299;
    rig.LogIn(); // without the server's log nothing can be reported
    AttributionInstance::Instance().TrackingTimePass();
    // The count passes 300 while no report can go out, so the mark is missed at its proper moment.
    rig.app.GetLoop().Run(2);
    EXPECT_EQ(rig.Sent(), "");
    rig.Wait(FactoryApi::Get<ApiTracking>()->Init());
    // Another 61 seconds lead past 360, the next full minute, and by then the missed mark has been
    // told once.
    rig.app.GetLoop().Run(61);
    EXPECT_EQ(rig.Sent(), "first_5m_gameplay ");
}

TEST(Attribution, TheServerLearnsAfterTheLoginWhichCampaignBroughtThePlayer) {
    AttributionRig rig;
    // The channel is known before anybody has logged in, so it has to be kept until the login.
    rig.app.GetLoop().Run(1);
    rig.LogIn();
    rig.Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
    rig.app.GetLoop().Run(1);
    EXPECT_EQ(rig.Info().extra_data->air_bridge_channel, "lanterns");
}

} // namespace
