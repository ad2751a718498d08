#include "game/session/SpecialUnlock.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/DailyModels.h"
#include "game/content/rows/HeroUnlockConfig.h"
#include "game/session/APIData.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/ShopViewModel.h"

namespace game {

bool IsUseSpecialConfig(HeroUnlockType type) {
    const APIData& session = APIManager::Data();
    const auto& rewards = session.DailyRewardViewModel->dailyRewardData;
    switch (type) {
    case HeroUnlockType::Campaign: return true;
    case HeroUnlockType::ShopIAPPack: return session.ShopViewModel->IsHavePackage(EnumShopPackage::starter_pack_01);
    case HeroUnlockType::Login7Day: return rewards && !rewards->beginner_rewards.empty();
    default: return false;
    }
}

} // namespace game
