/*
 * Listens for what happens in the game, turns each notice into a payload and queues it, and
 * uploads the queue in batches. The handlers all go through `TrackingExtensions::Queue`, which
 * comes back to `CacheEvent` and so to the one uploader of the app. There an event is cached
 * first, and an upload starts only when the backlog is listed, no other upload runs and a full
 * batch waits. A batch leaves the cache after its request has succeeded.
 */
#include "game/account/tracking/TrackingManager.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Device.h"
#include "engine/security/Cipher.h"
#include "engine/security/Encoding.h"
#include "engine/ui/Display.h"
#include "game/account/tracking/EventCache.h"
#include "game/account/tracking/TrackingExtensions.h"
#include "game/account/tracking/TrackingPayloads.h"
#include "game/backend/clients/APITracking.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/TrackingModels.h"
#include "game/core/AppVersion.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/storage/ServerScope.h"
#include "game/ui/ScreenViews.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

/// Events name the device by the id that one server knows, so no other server may get them.
std::filesystem::path EventFolder() {
    // Without a profile the path is empty, which makes `EventCache` keep the events in memory. A
    // server's key is hashed, so whatever characters it holds, the folder name stays plain hex.
    const std::filesystem::path& profile = App::Current().Profile();
    if (profile.empty()) return {};
    const std::string server = serverScope->Key("");
    return profile / (server.empty() ? "Tracking" : "Tracking-" + TrackingExtensions::HashMD5(server));
}

TrackingMobileDto EmptyBatch() {
    const PixelSize screen = display->Size();
    return {.appId = APIManager::Config().tracking.appId,
            .clientVersion = appVersion->name,
            .client = {.branchName = Device::Name(),
                       .manufacturerName = fmt::format("Desktop|CPU{}x{}cores|RAM{}", Device::Processor(),
                                                       Device::ProcessorCount(), Device::MemoryMegabytes()),
                       .modelName = Device::Model(),
                       .offset = Device::TimeZone(),
                       .osVer = Device::OperatingSystem(),
                       .platform = "Linux",
                       .res = fmt::format("{}x{}:{}DPI", screen.width, screen.height, display->dotsPerInch),
                       .tz = Device::TimeZone()}};
}

/// Covers the hashes, newest first; only who has the key can make it.
std::string ChecksumOf(const std::vector<MobileEventDto>& events) {
    // Sorts pointers, so the events themselves keep their order in the batch. Equal timestamps
    // keep theirs too: hashes a, b, c at 10, 12, 12 are joined as "b|c|a". The MD5 of that text is
    // then encrypted and written as Base64.
    std::vector<const MobileEventDto*> sorted;
    for (const MobileEventDto& event : events) sorted.push_back(&event);
    std::ranges::stable_sort(sorted, std::greater(), &MobileEventDto::timestamp);
    std::string hashes;
    for (const MobileEventDto* event : sorted) hashes += (event == sorted.front() ? "" : "|") + event->hash;
    ConfigAPITracking& settings = APIManager::Config().tracking;
    return ToBase64(EncryptAesCbc(TrackingExtensions::HashMD5(hashes), settings.Key(), settings.Iv()));
}

void LogUploadFailure(const std::exception& failure) {
    Log::Error("Analytics events stay for a later upload: {}", failure.what());
}

/// Sends one batch at a time. After a failure only the next event starts another attempt.
class EventUploader : public Watched {
public:
    // If caching throws, no upload is started and the caller gets the exception.
    void Add(const MobileEventDto& event) {
        cache.Add(event);
        Start(TrySendLogs());
    }

    Task<> Init() {
        // A failed listing is only logged; `InitDone` is set all the same, so the events of this
        // run can still be uploaded.
        co_await Reported(cache.List(), LogUploadFailure);
        InitDone = true;
        co_await TrySendLogs();
    }

private:
    Task<> TrySendLogs() {
        // Uploading has to wait for the listing, which puts older names at the front, just where
        // `RemoveOldest` takes them away. Nothing is awaited between this check and setting the
        // flag, so two passes can't overlap.
        if (_isSendingLogs || !InitDone) co_return;
        // At least 1, since with 0 the loop below would go on with an empty cache.
        const std::size_t size = std::max(APIManager::Config().tracking.numOfEventsPerRequest, 1);
        _isSendingLogs = true;
        // Only full batches go out: with a size of 10 and 25 waiting, two are sent and 5 stay for
        // later.
        while (cache.Count() >= size) {
            // Not awaited itself: a logout may cancel the request, and uploads must go on afterwards.
            const Task<bool> attempt = Reported(SendBatch(size), LogUploadFailure);
            co_await Until([&] { return !attempt.IsRunning(); });
            // A cancelled attempt isn't done and a failed one gives false; both end the loop but
            // still reach the reset of the flag.
            if (!attempt.IsDone() || !attempt.Result()) break;
        }
        _isSendingLogs = false;
    }

    Task<> SendBatch(std::size_t size) {
        // May give fewer than `size` events, as unreadable ones are left out. `RemoveOldest` below
        // still takes `size` names, so those don't block the queue.
        std::vector<MobileEventDto> events = co_await cache.Read(cache.Oldest(size));
        // Built at the first upload and used again, so later batches repeat the device and screen
        // values read then.
        if (!_trackingDto) _trackingDto = EmptyBatch();
        // Has to come before the move, which empties `events`.
        _trackingDto->checksum = ChecksumOf(events);
        _trackingDto->events = std::move(events);
        co_await API::Tracking->SendLogs(*_trackingDto);
        // Not reached when the request throws, so the same events are tried again. If the game
        // ends between the two calls, files that were already sent go out once more at a later
        // start.
        co_await cache.RemoveOldest(size);
    }

    EventCache cache{EventFolder()};
    std::optional<TrackingMobileDto> _trackingDto;
    bool _isSendingLogs = false;
    bool InitDone = false;
};

const PerApp<EventUploader> eventUploader;

const std::string& ActiveSceneName() {
    return App::Current().GetScenes().Active().Name();
}

} // namespace

void TrackingManager::CacheEvent(const MobileEventDto& event) {
    eventUploader->Add(event);
}

void TrackingManager::OnCreated() {
    SingleInstance::OnCreated();
    // A surplus instance must not register, or every notice would be queued twice.
    if (TryInstance() != this) return;
    auto& bus = APIEventManager::TrackingDispatcher();
    bus.RegisterListener(TrackingEventID::ButtonClick, this, &TrackingManager::OnButtonClick);
    bus.RegisterListener(TrackingEventID::ScreenView, this, &TrackingManager::OnScreenView);
    bus.RegisterListener(TrackingEventID::Error, this, &TrackingManager::OnError);
    bus.RegisterListener(TrackingEventID::Notification, this, &TrackingManager::OnNotification);
    bus.RegisterListener(TrackingEventID::CustomEvent, this, &TrackingManager::OnCustomEvent);
    bus.RegisterListener(TrackingEventID::FindMatch, this, &TrackingManager::OnFindMatch);
    bus.RegisterListener(TrackingEventID::StartMatch, this, &TrackingManager::OnStartMatch);
    ScreenViews->Add(this, &TrackingManager::OnPanelOrSceneView);
    Init();
}

void TrackingManager::Init() {
    // Not awaited, so the opening event below may be cached while older files are still being
    // listed; `List` puts those ahead of it.
    Start(eventUploader->Init());
    TrackingExtensions::Queue(Tracking::OpenAppPayload{{"First Open"}, Tracking::Action::openApp, ActiveSceneName()});
}

void TrackingManager::OnAppFocused(bool hasFocus) {
    using namespace Tracking;
    if (hasFocus) {
        TrackingExtensions::Queue(OpenAppPayload{{"Focus App"}, Action::resumeApp, ActiveSceneName()});
    } else {
        // Losing the focus uses the same payload as quitting; only the action and the name tell
        // them apart.
        TrackingExtensions::Queue(QuitAppPayload{{"Unfocus App"}, Action::runInBackground, ActiveSceneName()});
    }
}

void TrackingManager::OnAppQuit() {
    using namespace Tracking;
    // Its file is written before this returns, so with a profile folder the event can wait for the
    // next start.
    TrackingExtensions::Queue(QuitAppPayload{{"ApplicationQuit"}, Action::quitApp, ActiveSceneName()});
}

void TrackingManager::OnButtonClick(const ButtonClickTrackingData& data) {
    // The inner braces fill the `Payload` base with the name alone; its time and id come from the
    // defaults, fresh for each event.
    TrackingExtensions::Queue(Tracking::ButtonClickPayload{{data.eventName}, data.targetScreen});
}

void TrackingManager::OnScreenView(const ScreenViewTrackingData& data) {
    TrackingExtensions::Queue(Tracking::ScreenViewPayload{{data.eventName}, data.screenName});
}

void TrackingManager::OnPanelOrSceneView(const ScreenView& view) {
    TrackingExtensions::Queue(Tracking::ScreenViewPayload{{view.eventName}, view.screenName});
}

void TrackingManager::OnError(const ErrorTrackingData& data) {
    // Filled by position with strings throughout, so a changed order would compile and put values
    // under the wrong keys.
    TrackingExtensions::Queue(Tracking::ErrorPayload{
        {data.eventName}, data.apiCall, data.apiPayload, data.errorCode, data.errorMessage, data.responseJson});
}

void TrackingManager::OnNotification(const NotificationTrackingData& data) {
    TrackingExtensions::Queue(Tracking::NotificationPayload{{data.eventName}, data.alertMessage, data.alertType});
}

void TrackingManager::OnCustomEvent(const CustomTrackingData& data) {
    TrackingExtensions::Queue(
        Tracking::CustomPayload{{data.eventName}, data.attr1, data.attr2, data.attr3, data.attr4, data.attr5});
}

void TrackingManager::OnFindMatch(const FindMatchTrackingData& data) {
    TrackingExtensions::Queue(Tracking::FindMatchPayload{
        {data.eventName}, data.heroId, data.processTimeStart, data.processTimeEnd, data.matchId, data.status});
}

void TrackingManager::OnStartMatch(const StartMatchTrackingData& data) {
    // The match comes second here but fourth in `OnFindMatch`, following the order of the fields
    // in each payload.
    TrackingExtensions::Queue(Tracking::StartMatchPayload{
        {data.eventName}, data.heroId, data.matchId, data.processTimeMatchStart, data.processTimeInMatch, data.status});
}

} // namespace game
