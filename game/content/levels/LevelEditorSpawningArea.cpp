#include "game/content/levels/LevelEditorSpawningArea.h"

#include "engine/core/Transform.h"

namespace game {
namespace {

using Polygon = std::vector<glm::vec2>;

/// Whether a ray from the point to the right leaves the polygon more often than it enters.
bool IsInside(const Polygon& polygon, glm::vec2 point) {
    bool isInside = false;
    for (std::size_t i = 0; i < polygon.size(); i++) {
        glm::vec2 from = polygon[i];
        glm::vec2 to = polygon[(i + 1) % polygon.size()];
        if ((from.y > point.y) == (to.y > point.y)) continue;
        float crossing = from.x + (to.x - from.x) * (point.y - from.y) / (to.y - from.y);
        if (point.x < crossing) isInside = !isInside;
    }
    return isInside;
}

} // namespace

const std::vector<glm::vec3>& LevelEditorSpawningArea::Points() {
    if (SpawnPoints.empty()) GeneratePoints();
    return SpawnPoints;
}

void LevelEditorSpawningArea::GeneratePoints() {
    if (Outline.empty()) return;
    const glm::vec3& origin = GetTransform().Position();
    Polygon polygon;
    for (glm::vec2 corner : Outline) polygon.push_back(corner + glm::vec2(origin.x, origin.z));

    glm::vec2 lowest = polygon.front();
    glm::vec2 highest = lowest;
    for (glm::vec2 corner : polygon) {
        lowest = glm::min(lowest, corner);
        highest = glm::max(highest, corner);
    }
    for (float x = std::floor(lowest.x) + 0.5f; x < highest.x; x++) {
        for (float z = std::floor(lowest.y) + 0.5f; z < highest.y; z++) {
            if (IsInside(polygon, {x, z})) SpawnPoints.emplace_back(x, 0, z);
        }
    }
}

} // namespace game
