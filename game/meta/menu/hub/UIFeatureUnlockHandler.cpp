/*
 * Tells each listed part whether the player has unlocked its feature, while parts whose feature
 * has no lock configuration keep their state.
 */
#include "game/meta/menu/hub/UIFeatureUnlockHandler.h"

#include "game/content/ContentManager.h"
#include "game/player/ScriptableUserData.h"

namespace game {

void UIFeatureUnlockHandler::DetectUnlockedFunctions() {
    for (const auto& [feature, part] : unlockFunctionInfos) {
        if (!ContentManager::Instance()->GetFeatureLockConfig(feature)) continue;
        // Set first, so that SetUnlocked can already use the id.
        part->feature = feature;
        part->SetUnlocked(ScriptableUserData::GetInstance()->IsUnlockFeature(feature));
    }
}

} // namespace game
