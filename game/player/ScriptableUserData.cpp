#include "game/player/ScriptableUserData.h"

#include "game/player/FeatureUnlockManager.h"

#include <algorithm>

namespace game {

bool ScriptableUserData::IsUnlockFeature(int idFeature) const {
    return std::ranges::count(SavedData.unlockedFeatureIds, idFeature) > 0 ||
           FeatureUnlockManager::IsFeatureUnlocked(idFeature);
}

} // namespace game
