#include "game/player/ScriptableUserData.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/FeatureUnlockConfig.h"

namespace game {

bool ScriptableUserData::IsUnlockFeature(int idFeature) const {
    const auto& content = ContentManager::Instance();
    const FeatureUnlockConfig* feature = content ? content->GetFeatureLockConfig(idFeature) : nullptr;
    if (feature && feature->UnlockType == FeatureUnlockConditionType::None) return true;
    return std::ranges::find(SavedData.unlockedFeatureIds, idFeature) != SavedData.unlockedFeatureIds.end();
}

} // namespace game
