/*
 * Adds the props, their parts and the power-ups' animator and collider parts to the engine's class
 * list in a single call. FixedEntity and PropColliderController aren't added here; in the props'
 * headers they serve as bases for the classes that are. The entries are in alphabetical order.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/props/GrassBushProp.h"
#include "game/arena/world/props/HardProp.h"
#include "game/arena/world/props/LevelCrateProp.h"
#include "game/arena/world/props/LevelHealingPointProp.h"
#include "game/arena/world/props/PropParts.h"

namespace arena {

void AddPropClasses(engine::Classes& classes) {
    classes.Add<BaseDynamicProp>();
    classes.Add<GrassBushProp>();
    classes.Add<HardProp>();
    classes.Add<HardPropColliderController>();
    classes.Add<HardPropColliderDetector>();
    classes.Add<HardPropTransformController>();
    classes.Add<LevelBoundary>();
    classes.Add<LevelCrateProp>();
    classes.Add<LevelHealingPointProp>();
    classes.Add<LevelPropAnimator>();
    classes.Add<LevelPropColliderController>();
    classes.Add<LevelPropTransform>();
    classes.Add<LevelPropTransformSync>();
    // Only these two parts of a power-up are added here, not the entity itself.
    classes.Add<PowerUpAnimatorController>();
    classes.Add<PowerUpColliderController>();
}

} // namespace arena
