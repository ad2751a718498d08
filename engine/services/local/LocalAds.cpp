/*
 * Hands out ads whose fate the settings decide by ad unit. `Load` deals with units that fail to
 * load; the other outcomes are looked up when the ad is shown, so a change of settings in between
 * still counts. An ad keeps a reference to its `LocalAds` and must not outlive it.
 */
#include "engine/services/local/LocalAds.h"

#include "engine/core/Loop.h"
#include "engine/core/Watched.h"
#include "engine/draw/Picture.h"
#include "engine/services/local/LocalAdScreen.h"
#include "engine/services/local/LocalSettings.h"

namespace engine {
namespace {

class LocalAd final : public Ad, public std::enable_shared_from_this<LocalAd>, public Watched {
public:
    LocalAd(LocalAds& ads, AdKind kind, std::string unitId) : ads(ads), kind(kind), unitId(std::move(unitId)) {}

    bool CanShow() const override { return !wasShown; }
    std::string Source() const override { return "local " + unitId; }

    void Show() override {
        // A second call does nothing. The flag stays set even when the ad fails to open, so
        // another try needs a new `Load`.
        if (std::exchange(wasShown, true)) return;
        ads.shown.push_back(unitId);
        Start(Play());
    }

private:
    Task<> Play() {
        AdOutcome outcome = ads.OutcomeOf(unitId);
        if (outcome == AdOutcome::FailsToOpen) {
            // The failure is posted a frame later, and `onClosed` doesn't follow it.
            co_await NextFrame();
            onFailedToOpen.Post("The ad can't be opened");
            co_return;
        }
        const bool wasWatched = co_await LocalAdScreen::Show(ads.settings.seconds);
        if (kind == AdKind::Interstitial) onPaid.Post(0);
        // `ClosedEarly` withholds the reward even if the player waits to the end. The reward is
        // posted before the closing.
        if (kind == AdKind::Rewarded && outcome == AdOutcome::Watched && wasWatched) onRewarded.Post();
        onClosed.Post();
    }

    LocalAds& ads;
    AdKind kind;
    std::string unitId;
    bool wasShown = false;
};

} // namespace

LocalAds::LocalAds() : settings(ReadServiceSettings<Settings>("ads.json")) {}

Task<> LocalAds::Open() {
    co_await NextFrame();
}

Task<std::shared_ptr<Ad>> LocalAds::Load(AdKind kind, std::string unitId) {
    co_await NextFrame();
    if (OutcomeOf(unitId) == AdOutcome::FailsToLoad) throw std::runtime_error("No ad is available");
    co_return std::make_shared<LocalAd>(*this, kind, unitId);
}

Task<std::shared_ptr<Picture>> LocalAds::LoadBanner() {
    co_await NextFrame();
    co_return settings.banner.empty() ? nullptr : Picture::Load(settings.banner);
}

AdOutcome LocalAds::OutcomeOf(const std::string& unitId) const {
    auto found = settings.outcomes.find(unitId);
    // A unit that the settings don't name is watched to the end.
    return found == settings.outcomes.end() ? AdOutcome::Watched : found->second;
}

} // namespace engine
