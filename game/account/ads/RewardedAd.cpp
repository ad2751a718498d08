#include "game/account/ads/RewardedAd.h"

#include "engine/core/Log.h"
#include "game/account/ads/ShowAdEventData.h"
#include "game/core/events/APIEventManager.h"

namespace game {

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
