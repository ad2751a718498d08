#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

namespace game {

/// Tells which features the server has opened for the player.
class FeatureUnlockManager final : public helper::PersistentSingleton<FeatureUnlockManager> {
public:
    REFLECT(FeatureUnlockManager)

    /// Whether the profile lists it, or its row asks for nothing.
    static bool IsFeatureUnlocked(int featureId);
};

} // namespace game
