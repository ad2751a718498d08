#include "game/player/FeatureUnlockManager.h"

#include "game/backend/models/AccountModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/FeatureUnlockConfig.h"
#include "game/session/SpecialExtensionGame.h"

#include <algorithm>

namespace game {

bool FeatureUnlockManager::IsFeatureUnlocked(int featureId) {
    const auto& content = ContentManager::Instance();
    const FeatureUnlockConfig* feature = content ? content->GetFeatureLockConfig(featureId) : nullptr;
    if (feature && feature->UnlockType == FeatureUnlockConditionType::None) return true;
    const auto player = SpecialExtensionGame::MyInfoData();
    return player && std::ranges::count(player->game_feature_unlocked, featureId) > 0;
}

} // namespace game
