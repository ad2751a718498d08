/*
 * Finds places in the current level where a unit can stand. One search moves a given point inside
 * the borders and then onto the navigation surface; the other tries random points on a circle and
 * tests them against obstacles.
 */
#include "game/world/map/Walkable.h"

#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/levels/MapBuiltData.h"
#include "game/modes/run/GameController.h"
#include "game/world/map/MapController.h"
#include "game/world/objects/Obstacle.h"

#include <algorithm>

namespace game {

// Zero in both directions while no level is built.
glm::vec2 LevelSize() {
    const MapBuiltData* map = GameController::BuiltMapData();
    if (!map || !map->LevelSceneData) return {};
    return {map->LevelSceneData->Width, map->LevelSceneData->Height};
}

glm::vec3 NearestWalkablePlace(const glm::vec3& point, float radius) {
    const MapController* map = MapController::Instance().Get();
    const LevelSceneData* level = map ? map->CurrentLevelData.Get() : nullptr;
    if (!level) return point;

    const glm::vec2 size(level->Width, level->Height);
    // Keeps the whole radius inside the borders: with a width of 20 and a radius of 0.5, an x of
    // 25 becomes 19.5.
    const glm::vec2 inside = glm::clamp(glm::vec2(point.x, point.z), glm::vec2(radius), size - radius);
    glm::vec3 place(inside.x, 0, inside.y);
    // Width plus height is never less than the diagonal, so the search can span the whole level.
    // If it finds nothing, the clamped place stands.
    if (map->navMeshSurface) place = map->navMeshSurface->FindWalkable(place, radius, size.x + size.y).value_or(place);
    return {place.x, point.y, place.z};
}

std::optional<glm::vec3> FindFreePlaceAround(const AttackableUnit& unit, const glm::vec3& center, float radius,
                                             float probeHeight) {
    constexpr int tries = 20;
    constexpr float probeRadius = 1;
    const std::uint32_t obstacles = unit.MoveController() ? unit.MoveController()->GetObstacleLayerMask() : 0;
    const auto isInTheWay = [](const engine::Collider* collider) {
        const auto* obstacle = collider->GetComponent<Obstacle>();
        return obstacle && !obstacle->Walkable();
    };

    for (int i = 0; i < tries; ++i) {
        const glm::vec2 draw = engine::Random::InUnitCircle();
        // The draw gives only the direction; normalizing puts the place on the circle itself, not
        // within it.
        const glm::vec3 place = center + engine::Normalized(glm::vec3(draw.x, 0, draw.y)) * radius;
        const auto found = engine::Physics::OverlapSphere({place.x, probeHeight, place.z}, probeRadius, obstacles);
        if (std::ranges::none_of(found, isInTheWay)) return glm::vec3(place.x, 0, place.z);
    }
    // All tries were blocked, so the caller needs an answer for having no place.
    return std::nullopt;
}

} // namespace game
