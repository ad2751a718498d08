#pragma once
#include <functional>
#include <string>

namespace game {

/// Whether an ad for the placement is loaded.
bool CanShowRewardedAd(const std::string& placement);

/// Posts `ShowAds` for a placement's rewarded ad. When it can't be shown, the reason is logged and `onClosed` is never
/// called.
void RequestRewardedAd(const std::string& placement, std::function<void(bool isRewarded)> onClosed = {});

} // namespace game
