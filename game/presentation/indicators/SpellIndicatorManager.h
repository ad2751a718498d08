#pragma once
#include "engine/core/App.h"
#include "game/presentation/indicators/SpellIndicatorVisualizer.h"

#include <array>
#include <unordered_map>

namespace game {

/// Places the telegraphs of a battle, from one pool per shape. Lives with the battle's scene.
class SpellIndicatorManager : public engine::Component {
public:
    engine::Ref<SpellIndicatorVisualizer> arrowIndicator, rectangleIndicator, circleIndicator, coneIndicator;
    REFLECT(SpellIndicatorManager, arrowIndicator, rectangleIndicator, circleIndicator, coneIndicator)

    /// Empty outside a battle.
    static const engine::Ref<SpellIndicatorManager>& Instance() { return *instance; }

    /// None when nothing was placed: the spell's casting type names no place for it.
    SpellIndicatorVisualizer* ShowSpellIndicator(const TriggerSpellIndicatorEventData& request);

    void OnCreated() override;

private:
    void OnShowIndicator(const TriggerSpellIndicatorEventData& request) { ShowSpellIndicator(request); }
    void OnUpdateIndicator(const Spell& spell);
    void OnRotateIndicator(const Spell& spell);
    SpellIndicatorVisualizer* MarkerOf(const Spell& spell) const;

    std::array<std::unique_ptr<ObjectPooler>, 4> pools; // by `SpellRangeIndicatorShapeType`
    /// The latest telegraph of each spell. As long as that is shown it keeps its spell, so the key stays good.
    std::unordered_map<const Spell*, engine::Ref<SpellIndicatorVisualizer>> dicSpellIndicator;

    inline static const engine::PerApp<engine::Ref<SpellIndicatorManager>> instance;
};

} // namespace game
