#include "game/world/map/MapNavMeshController.h"

#include "engine/core/Log.h"
#include "engine/navigation/NavigationGrid.h"
#include "engine/navigation/NavigationScene.h"

namespace game {

void MapNavMeshController::RayCastPosition() const {
    // The navigation grid is flat, so a vertical ray meets it in one point.
    const glm::vec2 point(0);
    const engine::NavigationGrid* grid = engine::navigationScene->Grid();
    if (grid && grid->DistanceAt(point) <= 0) engine::Log::Info("hit ({}, 0, {})", point.x, point.y);
}

} // namespace game
