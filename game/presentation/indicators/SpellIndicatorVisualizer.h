#pragma once
#include "engine/core/Component.h"
#include "game/world/ObjectPooler.h"

namespace game {

/// A telegraph: the pooled mark on the ground that announces a spell.
class SpellIndicatorVisualizer : public engine::Component, public IPoolableObject {
public:
    /// Returns it to its pool before its time.
    void PoolRemove() {
        if (Pool) Pool->ReleasePoolObject(*this);
    }
};

} // namespace game
