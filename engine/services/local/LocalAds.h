#pragma once
#include "engine/core/Watched.h"
#include "engine/data/Reflect.h"
#include "engine/services/Ads.h"

#include <map>
#include <vector>

namespace engine {

/// What becomes of the ads of a unit.
enum class AdOutcome { Watched, ClosedEarly, FailsToOpen, FailsToLoad };
REFLECT_NAMED_ENUM(AdOutcome, Watched, ClosedEarly, FailsToOpen, FailsToLoad)

/// Ads that show a `LocalAdScreen` for a moment. Each rewards, unless it is closed early or `ads.json` says otherwise.
class LocalAds final : public Ads, public Watched {
public:
    struct Settings {
        double seconds = 2; // how long an ad is on the screen
        std::map<std::string, AdOutcome> outcomes;
        std::string banner; // a PNG file; none named: there are no banners
        REFLECT(Settings, seconds, outcomes, banner)
    };

    LocalAds();

    void SetConsent(Consent given) override { consent = given; }
    Task<> Open() override;
    Task<std::shared_ptr<Ad>> Load(AdKind kind, std::string unitId) override;
    Task<std::shared_ptr<Picture>> LoadBanner() override;

    AdOutcome OutcomeOf(const std::string& unitId) const;

    Settings settings;
    Consent consent;
    std::vector<std::string> shown; // ad units
};

} // namespace engine
