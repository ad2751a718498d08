/*
 * Posts requests for ads on the game's event dispatcher and checks everything that comes back.
 * Callbacks of the request, begin and end events and tracking events all append to one list, so
 * the tests check their order as well as their content. The local ad service plays the part of the
 * network, and its outcome can be set per ad.
 */
#include "game/account/ads/AdService.h"

#include "engine/services/local/LocalServices.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

using namespace game;
using engine::AdKind;
using engine::AdOutcome;

namespace {

struct AdRequests : testing::Test, GameRig, engine::Watched {
    using Lines = std::vector<std::string>;

    AdRequests() {
        // This outcome is set before the guest step, so it already holds while the session starts.
        engine::localServices->ads.settings.outcomes = {{"gem_1", AdOutcome::FailsToLoad}};
        play.frameLength = 0.05;
        play.Step("guest");
        APIEventManager::Dispatcher().RegisterListener(EventID::BeginWatchingAds, this, &AdRequests::OnBegin);
        APIEventManager::Dispatcher().RegisterListener(EventID::EndWatchingAds, this, &AdRequests::OnEnd);
        APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::AttributionEvent, this,
                                                               &AdRequests::OnTracked);
    }

    void Ask(const std::string& name, AdKind kind = AdKind::Rewarded) {
        auto request = std::make_shared<ShowAdEventData>(ShowAdEventData{.adType = kind, .adItemName = name});
        request->errorCallback = [this](const std::string& reason) { heard.push_back(reason); };
        request->onAdClosed = [this](const ShowAdEventData& ad) {
            heard.push_back(ad.adItemName + (ad.isRewarded ? " rewarded" : " broken off"));
        };
        APIEventManager::Dispatcher().PostEvent(EventID::ShowAds, request);
    }
    // Hands the lines over and empties the list, so each check sees what was heard since the last
    // one.
    Lines Heard() { return std::exchange(heard, {}); }
    void OnBegin() { heard.emplace_back("begin"); }
    void OnEnd() { heard.emplace_back("end"); }
    void OnTracked(const BaseAttributionEventData& event) { heard.push_back(event.eventName); }

    Lines heard;
};

TEST_F(AdRequests, AnAdKeepsItsOwnRequestIsReportedAndLoadsAgain) {
    Ask("revive");
    EXPECT_EQ(Heard(), (Lines{"start_ad_revive", "begin"}));
    // The second request is refused while the first ad is on screen. The first must still get its
    // own callbacks later, as the reward line shows.
    Ask("revive");
    EXPECT_EQ(Heard(), (Lines{"start_ad_revive", "<revive> is not ready to show yet"}));
    play.Run(2.5);
    EXPECT_EQ(Heard(), (Lines{"end", "complete_ad_revive", "revive rewarded"}));
    EXPECT_EQ(std::ranges::count(Requests(), "POST v1/ads/seen-ads"), 1);

    // Another showing proves that the ad was loaded again. Closing it early with the back key ends
    // it without a reward.
    Ask("revive");
    play.Key("back");
    play.Run(0.5);
    EXPECT_EQ(Heard().back(), "revive broken off");
}

TEST_F(AdRequests, WhatCannotBeShownSaysWhy) {
    Ask("nowhere");
    // Two requests give one line: an unknown name is not reported for both kinds of ad.
    Ask("nowhere", AdKind::Interstitial);
    EXPECT_EQ(Heard(), Lines{"<nowhere> is not registered"});

    EXPECT_FALSE(AdService::Instance().CanShowAd(AdKind::Rewarded, "gem_1"));
    Ask("gem_1");
    EXPECT_EQ(Heard(), (Lines{"start_ad_gems", "<gem_1> is not initialized"}));

    // An ad that fails to open still posts both begin and end, so listeners that stop something at
    // the start can resume it. The closing callback is not heard, only the error.
    engine::localServices->ads.settings.outcomes["revive"] = AdOutcome::FailsToOpen;
    Ask("revive");
    play.Run(0.5);
    EXPECT_EQ(Heard(), (Lines{"start_ad_revive", "begin", "end", "The ad can't be opened", "complete_ad_revive"}));
}

} // namespace
