#pragma once
#include "engine/core/App.h"
#include "engine/core/Component.h"

namespace game {

class SpellIndicatorVisualizer;
struct TriggerSpellIndicatorEventData;

/// Places the telegraphs of a battle. Lives with the battle's scene.
class SpellIndicatorManager : public engine::Component {
public:
    /// Empty outside a battle.
    static const engine::Ref<SpellIndicatorManager>& Instance() { return *instance; }

    /// None when nothing was placed.
    virtual SpellIndicatorVisualizer* ShowSpellIndicator(const TriggerSpellIndicatorEventData& request) = 0;

protected:
    inline static const engine::PerApp<engine::Ref<SpellIndicatorManager>> instance;
};

} // namespace game
