#include "game/account/ads/RewardedAd.h"

#include "engine/core/Log.h"
#include "game/account/ads/AdService.h"
#include "game/core/events/APIEventManager.h"

namespace game {

bool CanShowRewardedAd(const std::string& placement) {
    const AdService* ads = AdService::TryInstance();
    return ads && ads->CanShowAd(engine::AdKind::Rewarded, placement);
}

void RequestRewardedAd(const std::string& placement, std::function<void(bool isRewarded)> onClosed) {
    auto ad = std::make_shared<ShowAdEventData>();
    ad->adType = engine::AdKind::Rewarded;
    ad->adItemName = placement;
    ad->errorCallback = [](const std::string& reason) { engine::Log::Error("{}", reason); };
    ad->onAdClosed = [onClosed = std::move(onClosed)](const ShowAdEventData& closed) {
        if (onClosed) onClosed(closed.isRewarded);
    };
    APIEventManager::Dispatcher().PostEvent(EventID::ShowAds, ad);
}

} // namespace game
