/*
 * Keeps a full-screen ad loaded for each configured placement and shows it on request. Initialize
 * opens the ad service and starts one Load per placement; OnShowAd looks the placement up in the
 * shared map and either refuses or hands the ad to Show. From there the ad's own events lead to
 * OnClosed or OnFailedToOpen, which answer the request and load the next ad.
 */
#include "game/account/ads/AdService.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/services/Services.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"

#include <algorithm>

namespace game {
using namespace engine;

namespace {

constexpr double closeGrace = 0.2; // seconds after an ad has closed in which its reward may still arrive

const char* NameOfAdKind(AdKind kind) {
    return kind == AdKind::Rewarded ? "Rewarded" : "Interstitial";
}

} // namespace

void AdService::OnStarted() {
    // Consent is set before Initialize opens the ads, so it is in place by the time any are
    // loaded.
    services->ads.SetConsent({.toPersonalAds = true, .doNotSell = true});
    Start(Initialize());
    APIEventManager::Dispatcher().RegisterListener(EventID::ShowAds, this, &AdService::OnShowAd);
}

void AdService::OnDestroyed() {
    // Only the instance in charge logs its end, not another copy that is destroyed.
    if (TryInstance() == this) Log::Info("ads remove show ads");
}

Task<> AdService::Initialize() {
    const bool isOpen = co_await Logged(services->ads.Open());
    Log::Info("Initialize ad complete: {}", isOpen ? "True" : "False");
    ads.clear();
    for (const ScriptableAdConfig& config : unitConfigs->configs) {
        const Placement placement(config.adType, config.name);
        // The first config of a kind and name wins; a duplicate neither replaces its unit nor
        // starts a second load. The same name may serve both kinds, as the kind is part of the
        // key.
        if (ads.try_emplace(placement, AdItem{.adUnitId = config.androidUnitId}).second) Start(Load(placement));
    }
}

Task<> AdService::Load(Placement placement) {
    const auto& [kind, name] = placement;
    // This reference outlives the wait below: a map's entries stay in place when others are added,
    // and the map is cleared only before the loads start.
    AdItem& entry = ads.at(placement);
    // Drops the used ad at once, so that requests are refused until the new one has arrived.
    entry.item = nullptr;
    auto tell = [placement](const std::exception& failure) {
        Log::Error("{} ad <{}> failed to load with error: {}", NameOfAdKind(placement.first), placement.second,
                   failure.what());
    };
    entry.item = (co_await Reported(services->ads.Load(kind, entry.adUnitId), tell)).value_or(nullptr);
    if (entry.item) Log::Info("{} ad <{}> loaded with response: {}", NameOfAdKind(kind), name, entry.item->Source());
}

// Makes the same checks as OnShowAd, which repeats them because an ad may stop being ready in
// between.
bool AdService::CanShowAd(AdKind adType, const std::string& name) const {
    const auto entry = ads.find({adType, name});
    return entry != ads.end() && entry->second.item && entry->second.item->CanShow();
}

void AdService::OnShowAd(Request request) {
    // Tracked before the checks, so this counts requests, including refused ones.
    Track("start_", request->adItemName);
    auto refuse = [&](std::string_view reason) {
        if (request->errorCallback) request->errorCallback(fmt::format("<{}> {}", request->adItemName, reason));
    };
    const auto entry = ads.find({request->adType, request->adItemName});
    if (entry == ads.end()) {
        // An interstitial without a placement is passed over silently, while the caller of a
        // rewarded one waits for an answer and is told.
        if (request->adType == AdKind::Rewarded) refuse("is not registered");
    } else if (!entry->second.item) {
        refuse("is not initialized");
    } else if (!entry->second.item->CanShow()) {
        refuse("is not ready to show yet");
    } else {
        Show(entry->second.item, request);
    }
}

void AdService::Show(std::shared_ptr<Ad> ad, const Request& request) {
    // The handlers share ownership of the request, which keeps it alive until the ad is done, and
    // they are added before Show so that no event is missed.
    ad->onRewarded.Add(this, [request] {
        request->isRewarded = true;
        Log::Info("Reward ad received reward {}", request->adItemName);
    });
    ad->onPaid.Add(this, [request] { Log::Info("Interstitial Ad <{}> paid.", request->adItemName); });
    ad->onClosed.Add(this, [this, request] { Start(OnClosed(request)); });
    ad->onFailedToOpen.Add(this, [this, request](const std::string& reason) { OnFailedToOpen(request, reason); });

    // Paired with EndWatchingAds, which both OnClosed and OnFailedToOpen post.
    APIEventManager::Dispatcher().PostEvent(EventID::BeginWatchingAds);
    if (request->adType == AdKind::Rewarded) Start(Logged(API::APIGame->UserSeenAd(request->adItemName)));
    ad->Show();
}

// The request is taken by value because the task goes on after its caller has returned.
Task<> AdService::OnClosed(Request request) {
    Log::Info("{} Ad <{}> full screen content closed.", NameOfAdKind(request->adType), request->adItemName);
    APIEventManager::Dispatcher().PostEvent(EventID::EndWatchingAds);
    Track("complete_", request->adItemName);
    // Loading starts before the grace period, so the next ad doesn't wait for it.
    Start(Load({request->adType, request->adItemName}));
    if (request->adType != AdKind::Rewarded) co_return;
    // The reward event may come after the closing one. Waiting lets it set isRewarded before the
    // callback reads the request; unscaled time passes even while the game is paused by its time
    // scale.
    co_await Delay(closeGrace, TimeKind::Unscaled);
    if (request->onAdClosed) request->onAdClosed(*request);
    Log::Info("Rewarded Ad <{}> callback triggered.", request->adItemName);
}

void AdService::OnFailedToOpen(Request request, const std::string& reason) {
    Log::Error("{} ad <{}> failed to open full screen content with error : {}", NameOfAdKind(request->adType),
               request->adItemName, reason);
    APIEventManager::Dispatcher().PostEvent(EventID::EndWatchingAds);
    if (request->adType == AdKind::Rewarded) {
        // A rewarded request gets one of two answers: the error if nothing was earned, otherwise
        // the same callback as after a normal closing.
        if (!request->isRewarded && request->errorCallback) request->errorCallback(reason);
        // The reward is earned, and the caller waits for an answer.
        if (request->isRewarded && request->onAdClosed) request->onAdClosed(*request);
        Track("complete_", request->adItemName);
    }
    Start(Load({request->adType, request->adItemName}));
}

// Looks the config up by name alone, whatever its kind, and posts nothing for an unknown name.
// With a trackEventName of "revive", the prefix "start_" gives "start_revive".
void AdService::Track(const std::string& prefix, const std::string& name) const {
    const auto config = std::ranges::find(unitConfigs->configs, name, &ScriptableAdConfig::name);
    if (config != unitConfigs->configs.end()) PostAttributionEvent({.eventName = prefix + config->trackEventName});
}

} // namespace game
