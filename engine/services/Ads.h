#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <memory>
#include <string>

namespace engine {

class Picture;

enum class AdKind { Rewarded, Interstitial };
REFLECT_NAMED_ENUM(AdKind, Rewarded, Interstitial)

/// One full-screen ad, loaded and shown once.
class Ad {
public:
    virtual ~Ad() = default;
    virtual bool CanShow() const = 0;
    virtual void Show() = 0;
    /// Who delivered it, for the log.
    virtual std::string Source() const = 0;

    Event<> onRewarded;
    Event<> onClosed;
    Event<const std::string&> onFailedToOpen;
    Event<double> onPaid;
};

/// Full-screen ads by ad unit, and small ones within a screen.
class Ads {
public:
    struct Consent {
        bool toPersonalAds = false;
        bool doNotSell = false;
    };

    virtual ~Ads() = default;
    virtual void SetConsent(Consent consent) = 0;
    virtual Task<> Open() = 0;
    /// Throws when there is no ad for the unit now.
    virtual Task<std::shared_ptr<Ad>> Load(AdKind kind, std::string unitId) = 0;
    /// None when there is no ad now.
    virtual Task<std::shared_ptr<Picture>> LoadBanner() = 0;
};

} // namespace engine
