#include "game/world/map/Walkable.h"

#include "engine/navigation/NavigationSurface.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/world/map/MapController.h"

namespace game {

glm::vec3 NearestWalkablePlace(const glm::vec3& point, float radius) {
    const MapController* map = MapController::Instance().Get();
    const LevelSceneData* level = map ? map->CurrentLevelData.Get() : nullptr;
    if (!level) return point;

    const glm::vec2 size(level->Width, level->Height);
    const glm::vec2 inside = glm::clamp(glm::vec2(point.x, point.z), glm::vec2(radius), size - radius);
    glm::vec3 place(inside.x, 0, inside.y);
    if (map->navMeshSurface) place = map->navMeshSurface->FindWalkable(place, radius, size.x + size.y).value_or(place);
    return {place.x, point.y, place.z};
}

} // namespace game
