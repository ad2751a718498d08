/*
 * Reports to the attribution service how players arrive and what they reach. `Init` ties the
 * service's results and links, and the tracking bus, to the handlers here. A posted event passes
 * `MaySubmit`, which holds back names that count once per account until the server has noted them,
 * and is then sent. The play time counter posts its milestones into that same path and keeps its
 * seconds in the player's stored record. Purchases skip the bus and go straight to the service.
 */
#include "game/account/tracking/AttributionInstance.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/data/Letters.h"
#include "engine/services/Services.h"
#include "game/account/tracking/ApiTracking.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/TrackingData.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"

using namespace engine;

namespace game {
namespace {

constexpr std::string_view ownScheme = "nimbara://";

struct Milestone {
    int seconds;
    const char* eventName;
};
// Ascending order matters: `CountMinutes` ends at the last entry, so a longer time placed before
// it would not be reached.
constexpr Milestone milestones[]{{300, AttributionCustomEvents::FIRST_5M_GAMEPLAY},
                                 {600, AttributionCustomEvents::FIRST_10M_GAMEPLAY},
                                 {900, AttributionCustomEvents::FIRST_15M_GAMEPLAY}};

/// By this player, on this device.
std::int64_t& SecondsPlayed() {
    // Hands out a reference into the stored record, so `++SecondsPlayed()` changes the record
    // itself and the next count goes on from there.
    return FactoryStorage::Get<StorageUserInfo>()->Get().TimePassed;
}

void Submit(const Attribution::Report& report) {
    Log::Info("Marketing learns of {}: {} {}", report.category, report.value, report.attributes.Dump());
    services->attribution.Send(report);
}

// The name alone decides: "first_open" has to pass the server's log, "home_viewed" doesn't.
bool CountsOncePerAccount(std::string_view eventName) {
    return eventName.starts_with("first_");
}

/// Whether it counts once for each account, and has counted.
bool HasTriggeredEvent(const std::string& eventName) {
    const auto log = FactoryApi::Get<ApiTracking>();
    return CountsOncePerAccount(eventName) && log && log->IsTracked(eventName);
}

/// What counts once for each account counts now, or not at all.
Task<bool> MaySubmit(std::string eventName) {
    if (!CountsOncePerAccount(eventName)) co_return true;
    const auto log = FactoryApi::Get<ApiTracking>();
    // The server notes the event before marketing hears of it, so a failed request costs this
    // report rather than risking a second one. Cancellation is passed on, not taken for a refusal.
    try {
        if (!log) co_return false;
        co_return co_await log->Track(eventName);
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& failure) {
        Log::Error("'{}' is not reported: {}", eventName, failure.what());
        co_return false;
    }
}

} // namespace

Task<> AttributionInstance::Init() {
    co_await ATTPermissionRequest::AskForPermission();
    // Reads the old flag and sets it in one step, so a second call leaves before it could register
    // the listeners twice.
    if (std::exchange(isInitialized, true)) co_return;
    Attribution& service = services->attribution;
    // The listeners come before `Open`, so a result or link delivered while opening finds them in
    // place.
    service.onResult.Add(this, &AttributionInstance::OnAttributionResultReceived);
    service.onTrackingLink.Add(this, &AttributionInstance::OnTrackingLinkResponse);
    service.Open();
    auto& bus = APIEventManager::TrackingDispatcher();
    bus.RegisterListener(TrackingEventID::AttributionEvent, this, &AttributionInstance::OnAttributionEvent);
    bus.RegisterListener(TrackingEventID::ScreenView, this, &AttributionInstance::OnScreenViewEvent);
}

Task<> AttributionInstance::OnAttributionEvent(BaseAttributionEventData data) {
    if (!co_await MaySubmit(data.eventName)) co_return;
    Attribution::Report report{.category = data.eventName, .value = data.value};
    for (const auto& [name, value] : data.customAttributes) report.attributes.Set(name, value);
    Submit(report);
    // Reached only once the report is handed over; an event that `MaySubmit` refuses is not
    // announced.
    OnAttributionEventTracked.Post(data.eventName);
}

void AttributionInstance::OnScreenViewEvent(const ScreenViewTrackingData& data) {
    if (data.screenName == EnumName(UINameType::MainMenuWindow)) Submit({.category = "home_viewed"});
}

void AttributionInstance::TrackingAllRegister(std::string_view type) {
    PostAttributionEvent(
        {.eventName = AttributionCustomEvents::ALL_REGISTRATION, .customAttributes = {{"login_type", ToLower(type)}}});
}

void AttributionInstance::SubmitIAPEvent(const std::string& productName, double price,
                                         const std::string& itemOnChainID) {
    Attribution::Report report{.category = "iap_purchase", .label = productName, .value = price};
    report.attributes.Set("platform", "android");
    report.attributes.Set("price", price);
    if (!itemOnChainID.empty()) report.attributes.Set("onchain_item_id", itemOnChainID);
    services->attribution.Send(report);
}

std::string AttributionInstance::GetInAppPurchaseEventId(std::string_view productId) {
    return fmt::format("android_purchase_{}", productId);
}

void AttributionInstance::TrackingTimePass() {
    Start(CountMinutes(counting.Restart()));
}

Task<> AttributionInstance::CountMinutes(CancelToken stopped) {
    constexpr int retryTicks = 60; // while the server can't note it
    // The stored seconds bound the loop, not the ticks: a player who already has 900 starts no
    // count.
    for (int tick = 0; SecondsPlayed() < std::rbegin(milestones)->seconds; ++tick) {
        co_await Delay(1, TimeKind::Scaled, stopped);
        ++SecondsPlayed();
        for (const auto& [seconds, eventName] : milestones) {
            // A milestone is due at its exact second and, once passed, at ticks 0, 60, 120 and so
            // on while the count runs. With 400 seconds stored, tick 0 makes them 401, so the one
            // at 300 is due at once, while the one at 600 waits for tick 199. Asking the log first
            // keeps a noted milestone from being posted again.
            const bool isTurn = SecondsPlayed() == seconds || (SecondsPlayed() > seconds && tick % retryTicks == 0);
            if (isTurn && !HasTriggeredEvent(eventName)) PostAttributionEvent({.eventName = eventName});
        }
    }
}

/// Which campaign brought the player. The game server wants to know it, once somebody has logged in.
Task<> AttributionInstance::OnAttributionResultReceived(std::string json) {
    Log::Info("[OnAttributionResultReceived] Json string: {}", json);
    std::string channel = Json::Parse(json)["attributedChannel"].Text();
    // A result without a channel ends here, before the wait for a login.
    if (channel.empty()) co_return;
    co_await Until([] { return APIManager::Data().VmMyInfo->MyInfo() != nullptr; });
    co_await API::APIGame->PostUpdateAttributionChannel(channel);
}

void AttributionInstance::OnTrackingLinkResponse(const std::string& url) {
    Log::Info("Deep link detected: {}", std::string_view(url).substr(0, url.find_first_of("?#")));
    auto parameters = url.starts_with(ownScheme) ? ExtensionString::ToParams(url) : std::nullopt;
    if (!parameters) return Log::Error("The link is not for the game");
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::OnDeepLinkCallback, *parameters);
}

} // namespace game
