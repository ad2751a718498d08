#include "engine/assets/Classes.h"
#include "game/presentation/indicators/AimMarks.h"
#include "game/presentation/indicators/ScriptableSpellIndicatorControllerConfig.h"
#include "game/presentation/indicators/SpellIndicatorManager.h"
#include "game/presentation/indicators/SpellVisualizers.h"
#include "game/presentation/indicators/TargetSelector.h"

namespace game {

void AddIndicatorClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<ArrowIndicatorHolder>();
    classes.Add<ArrowSpellIndicatorVisualizer>();
    classes.Add<BuckSkill3Indicator>();
    classes.Add<CircleLocationIndicator>();
    classes.Add<CircleSpellIndicatorVisualizer>();
    classes.Add<ConeLocationIndicator>();
    classes.Add<ConeSpellIndicator>();
    classes.Add<ConeSpellIndicatorVisualizer>();
    classes.Add<DedicateSpellVisualizer>();
    classes.Add<PlaneConeIndicator>();
    classes.Add<PlaneRangeIndicator>();
    classes.Add<PlaneSpellShotIndicator>();
    classes.Add<RangeSpellIndicator>();
    classes.Add<RectSpellIndicatorVisualizer>();
    classes.Add<ScriptableSpellIndicatorControllerConfig>();
    classes.Add<SelfCircleAoeIndicator>();
    classes.Add<SelfDirectRectIndicator>();
    classes.Add<SelfDirectionConeIndicator>();
    classes.Add<SelfDirectionIndicator>();
    classes.Add<SpellIndicatorManager>();
    classes.Add<SpellShotIndicator>();
    classes.Add<SpellVisualizer>();
    classes.Add<TargetIndicator>();
    classes.Add<TargetSelector>();
}

} // namespace game
