/*
 * Follows analytics events from the queue through files on the device to a local server. Every
 * waiting event is a file in the Tracking folder, and the manager sends them in batches of fifty,
 * so most tests compare the number of files left with the batches the server saw. A start of the
 * app is one rig on a device folder; building a second rig on the same folder plays a restart. The
 * later fixture checks the UI trackers, which turn clicks and shown screens into tracking events.
 */
#include "engine/device/Files.h"
#include "engine/screens/ScreenController.h"
#include "engine/security/Cipher.h"
#include "engine/security/Encoding.h"
#include "game/account/tracking/TrackingExtensions.h"
#include "game/account/tracking/TrackingManager.h"
#include "game/account/tracking/TrackingPayloads.h"
#include "game/account/tracking/UITrackers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/TrackingModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/storage/ServerScope.h"
#include "localserver/LocalServer.h"
#include "tests/AppRig.h"
#include "tests/TestFolder.h"

#include "engine/assets/Classes.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace engine;
using namespace game;
namespace fs = std::filesystem;

namespace {

/// One start of the game's analytics on a device, with the local server as its collector.
struct AnalyticsRig : AppRig {
    explicit AnalyticsRig(const fs::path& profile) : AppRig(profile), folder(profile / "Tracking") {
        AddBackendClasses(*classes);
        APIManager::Config().UseServer(server.Url());
        server.Watch(
            [this](const HttpRequest& request) { batches.push_back(FromJson<TrackingMobileDto>(request.body)); });
    }
    /// Queues "First Open".
    void StartManager() {
        SceneObject::Create("TrackingManager").AddComponent<TrackingManager>();
        Run();
    }
    // Queues all the clicks before the app runs, so they are waiting together when the manager
    // next looks.
    void Click(int times) {
        for (int i = 0; i < times; ++i) TrackingExtensions::Queue(Tracking::ButtonClickPayload{{"tap"}, "ShopWindow"});
        Run();
    }
    // Throws if the folder doesn't exist, so something must have been queued before.
    std::ptrdiff_t Files() const { return std::distance(fs::directory_iterator(folder), {}); }

    fs::path folder;
    std::vector<TrackingMobileDto> batches; // that were tried
    // Declared after the batches that its watcher fills, so it is destroyed before them. The clock
    // comes from the app in the base class, which already exists here.
    localserver::LocalServer server{{.stallInGameTime = true, .clock = &app.GetClock(), .isQuick = true}};
};

TEST(Analytics, SendsOnlyFullBatchesWithTheirChecksum) {
    TestFolder device;
    AnalyticsRig rig(device.path);
    rig.StartManager();
    // Four times 12 clicks and "First Open" make 49 events, one short of a batch. The next click
    // completes it and empties the folder.
    for (int second = 0; second < 4; ++second) rig.Click(12);
    EXPECT_TRUE(rig.batches.empty());
    EXPECT_EQ(rig.Files(), 49);

    rig.Click(1);
    ASSERT_EQ(rig.batches.size(), 1u);
    EXPECT_EQ(rig.Files(), 0);
    std::vector<MobileEventDto> events = rig.batches[0].events;
    ASSERT_EQ(events.size(), 50u);
    EXPECT_EQ(events[0].id, "v2mobile.openAppEvent");

    // The checksum covers the hashes from newest to oldest. The sort is stable, so events with
    // equal timestamps keep their order within the batch.
    std::ranges::stable_sort(events, std::greater(), &MobileEventDto::timestamp);
    std::string hashes;
    for (const MobileEventDto& event : events) hashes += "|" + event.hash;
    auto& settings = APIManager::Config().tracking;
    // Every hash was added with a bar in front, so the first character is dropped: "|a|b" becomes
    // "a|b".
    EXPECT_EQ(DecryptAesCbc(*FromBase64(rig.batches[0].checksum), settings.Key(), settings.Iv()),
              TrackingExtensions::HashMD5(hashes.substr(1)));
}

TEST(Analytics, ALaterStartSendsWhatWasLeftAndDropsACorruptFile) {
    TestFolder device;
    // This rig lives for one statement and starts no manager, so its 118 events stay behind as
    // files.
    AnalyticsRig(device.path).Click(118);
    const fs::path corrupt = device.path / "Tracking" / "half";
    std::ofstream(corrupt) << R"({"timestamp": 17)";
    // Made an hour older, the broken file counts among the first fifty. That is why the first
    // batch carries 49 events.
    fs::last_write_time(corrupt, fs::last_write_time(corrupt) - std::chrono::hours(1));

    AnalyticsRig rig(device.path);
    rig.StartManager();
    ASSERT_EQ(rig.batches.size(), 2u);
    EXPECT_EQ(rig.batches[0].events.size(), 49u);
    EXPECT_EQ(rig.batches[1].events.size(), 50u);
    // 118 clicks and one "First Open" are 119 events; 49 and 50 of them are sent, which leaves 20.
    EXPECT_EQ(rig.Files(), 20);
    EXPECT_FALSE(fs::exists(corrupt));
}

TEST(Analytics, LosesNothingWhileTheServerIsAwayAndRetriesOnlyWithNewEvents) {
    TestFolder device;
    AnalyticsRig rig(device.path);
    rig.StartManager();
    rig.server.Disturb("tracking/logs", {.status = 503});
    // Now 100 events wait and one try fails. Two quiet minutes bring no other try; the next click
    // does, which makes two.
    rig.Click(99);
    rig.Run(120);
    rig.Click(1);
    EXPECT_EQ(rig.batches.size(), 2u);

    rig.server.Disturb("tracking/logs", {.delay = 1000}); // frames and events go on while a batch hangs
    // One further batch is tried and hangs, and the clicks start no second one beside it. All 101
    // earlier events and the 5 new ones stay on disk until the server accepts them.
    for (int i = 0; i < 5; ++i) rig.Click(1);
    EXPECT_EQ(rig.batches.size(), 3u);
    EXPECT_EQ(rig.Files(), 106);

    rig.server.Recover();
    rig.Run(120);
    rig.Click(1);
    rig.Run();
    // The last click brings the total to 107, and two full batches leave 7.
    EXPECT_EQ(rig.Files(), 7);
}

TEST(Analytics, AnEventIsAFileWithItsSortedPayloadAndItsHash) {
    TestFolder device;
    AnalyticsRig rig(device.path);
    rig.StartManager();
    // Removes the "First Open" file, so the event posted next is the only one in the folder. The
    // folder itself is created again on writing.
    fs::remove_all(rig.folder);
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::FindMatch,
                                                    FindMatchTrackingData{{.eventName = "search"}, 101001, 5, 9, 77});

    const fs::path file = *fs::directory_iterator(rig.folder);
    const Json event = Json::Parse(*ReadFile(file));
    const Json payload = Json::Parse(event["payload"].Text());
    // Time and id differ in every run, so they are read back and put into the expected texts.
    const std::string time = payload["createdAt"].Text(), id = payload["eventId"].Text();
    EXPECT_EQ(payload.Dump(), R"({"createdAt":)" + time + R"(,"dromId":101001,"eventId":")" + id +
                                  R"(","eventName":"search","eventType":"v2mobile_findMatchEvent","extraJson":null,)"
                                  R"("processTimeEnd":9,"processTimeStart":5,"raceId":77,"status":"failed"})");
    EXPECT_EQ(id.size(), 36u);
    // The hash joins the values in the order of their sorted keys. A null becomes an empty text,
    // hence the two bars in a row, and the end time 9 stands before the start time 5.
    EXPECT_EQ(file.filename(),
              TrackingExtensions::HashMD5(time + "|101001|" + id + "|search|v2mobile_findMatchEvent||9|5|77|failed"));
    EXPECT_EQ(event["hash"].Text(), file.filename());
    EXPECT_TRUE(event["visitor"]["guestId"].IsNull());
}

TEST(Analytics, AnEventThatCannotBeWrittenFailsNobody) {
    TestFolder device;
    // A plain file takes the folder's name before the rig starts, so no event file can be created
    // inside.
    std::ofstream(device.path / "Tracking") << "in the folder's way";
    AnalyticsRig rig(device.path);
    EXPECT_NO_THROW(rig.Click(1));
    EXPECT_NE(rig.log.find("An analytics event is lost"), std::string::npos);
}

TEST(Analytics, AnotherServerGetsNoEventsThatNameThisOnesGuest) {
    TestFolder device;
    AnalyticsRig(device.path).Click(50);
    AnalyticsRig rig(device.path);
    // The 50 events left behind would fill a batch. The server is declared foreign before the
    // manager starts, since the manager might send at once.
    serverScope->UseForeign(rig.server.Url());
    rig.StartManager();
    EXPECT_TRUE(rig.batches.empty());
}

struct Trackers : testing::Test, AppRig, Watched {
    Trackers() {
        APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::ButtonClick, this, &Trackers::OnClick);
        APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::ScreenView, this, &Trackers::OnView);
        // Trackers are added to an inactive object, so each test decides when it is shown.
        object.SetActive(false);
    }
    void OnClick(const ButtonClickTrackingData& click) { told += click.eventName + ">" + click.targetScreen + ";"; }
    void OnView(const ScreenViewTrackingData& view) { told += view.screenName + ";"; }

    SceneObject& object = SceneObject::Create("BuyButton");
    std::string told;
};

TEST_F(Trackers, NameAClickByCategoryAndObjectAndAViewByItsObject) {
    auto& tracker = object.AddComponent<UI_ButtonTracker>();
    tracker.button = &object.AddComponent<Button>();
    tracker.nextUINameType = UINameType::ShopWindow;
    object.AddComponent<UI_ViewTracker>();
    // Each round shows the object, which tells a view, and then clicks it. An empty category
    // leaves out the brackets as well.
    for (const char* category : {"Shop", ""}) {
        tracker.category = category;
        object.SetActive(true);
        tracker.button->onClick.Post();
        object.SetActive(false);
    }
    EXPECT_EQ(told, "BuyButton;[Shop] BuyButton>ShopWindow;BuyButton;BuyButton>ShopWindow;");
}

TEST_F(Trackers, AScreenTrackerWithoutAWindowSaysSoAndTracksNothing) {
    object.AddComponent<UI_ScreenTracker>().trackingWindow = &object;
    object.SetActive(true);
    Destroy(&object);
    // The base is named because the test class of the framework has a Run of its own, and the
    // plain name would be ambiguous.
    AppRig::Run();
    EXPECT_EQ(std::ranges::count(warnings, "selecting screen is not valid window"), 2);
    EXPECT_EQ(told, "");
}

} // namespace
