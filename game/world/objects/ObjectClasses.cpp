#include "engine/assets/Classes.h"
#include "engine/core/SceneObject.h"
#include "engine/models/Solid.h"
#include "engine/navigation/NavigationModifier.h"
#include "engine/navigation/NavigationObstacle.h"
#include "engine/physics/Collider.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/ColliderControllers.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/presentation/effects/AVisualEffectFeedBack.h"
#include "game/presentation/effects/BaseVfxAttachingController.h"
#include "game/world/objects/BoundaryWall.h"
#include "game/world/objects/GateDoors.h"
#include "game/world/objects/LevelTriggers.h"
#include "game/world/objects/Obstacle.h"

namespace game {

void AddObjectClasses(engine::Classes& classes) {
    classes.Add<BoundaryWall>();
    classes.Add<DeadObstacleTrigger>();
    classes.Add<ExitGate>();
    classes.Add<GameBarrier>();
    classes.Add<GameMap>();
    classes.Add<GateDoors>();
    classes.Add<MapSpawnPoint>();
    classes.Add<Obstacle>();
    classes.Add<TriggerSpawnArea>();
}

} // namespace game
