#pragma once
#include "game/core/SingleLayer.h"
#include "game/core/SingletonScriptableObject.h"

#include <stdexcept>

namespace game {

/// The layers that the code of a battle puts objects on; `Layers.json` gives their numbers.
class ScriptableObjectLayerConfig : public SingletonScriptableObject<ScriptableObjectLayerConfig> {
public:
    SingleLayer defaultCharacterLayer; // of a unit that isn't dashing
    SingleLayer collisionDetectorLayer;
    REFLECT(ScriptableObjectLayerConfig, defaultCharacterLayer, collisionDetectorLayer)

    /// Throws when the asset is missing.
    static const ScriptableObjectLayerConfig& Get() {
        if (const auto* config = GetInstance()) return *config;
        throw std::runtime_error("the asset ScriptableObjectLayerConfig is missing");
    }

    int CollisionDetectorLayer() const { return collisionDetectorLayer.LayerIndex(); }
    std::uint32_t CollisionDetectorLayerMask() const { return collisionDetectorLayer.Mask(); }
};

} // namespace game
