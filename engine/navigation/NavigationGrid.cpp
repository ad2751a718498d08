/*
 * Keeps a distance to the nearest obstacle or edge for each cell and answers from it where a body
 * of some radius fits. `Add` and `Remove` update sorted obstacle lists around a shape, and
 * `Measure` turns them into distances and version stamps. Queries use the cell values as cheap
 * bounds and ask the shapes themselves only when those are too coarse.
 */
#include "engine/navigation/NavigationGrid.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <atomic>
#include <cmath>

namespace engine {
namespace {

// Half the square root of 2, rounded up so that bounds made with it stay on the cautious side.
constexpr float toCorner = 0.71f; // from the middle of a cell, in cell sizes

} // namespace

// An area 10 wide with cells of 0.5 gets 21 columns, the last with its middle on the high edge.
// The tolerance keeps a quotient like 19.9999 from losing one.
NavigationGrid::NavigationGrid(const Area& area)
    : area(area), columns(static_cast<int>((area.high.x - area.low.x) / area.cellSize + tolerance) + 1),
      rows(static_cast<int>((area.high.y - area.low.y) / area.cellSize + tolerance) + 1), distances(columns * rows),
      obstacles(columns * rows), versions(columns * rows) {
    for (int cell = 0; cell < columns * rows; ++cell) Measure(cell);
}

std::uint32_t NavigationGrid::NewVersion() {
    // Shared by all grids, and atomic so that grids changed on different threads still get
    // different numbers.
    static std::atomic<std::uint32_t> last = 0;
    return ++last;
}

int NavigationGrid::CellAt(glm::vec2 point) const {
    auto indexOf = [](float place, int count) {
        // Points outside fall to the border cells. The limit comes before the cast, as a huge
        // float doesn't fit an int.
        return place > 0 ? static_cast<int>(std::min(place, static_cast<float>(count - 1))) : 0;
    };
    // Half a cell is added because cells lie around their middles: with cells of 0.5, a place 0.3
    // from the low edge gives 1.1 and so column 1.
    glm::vec2 place = (point - area.low) / area.cellSize + 0.5f;
    return indexOf(place.y, rows) * columns + indexOf(place.x, columns);
}

glm::vec2 NavigationGrid::MiddleOf(int cell) const {
    return area.low + glm::vec2(cell % columns, cell / columns) * area.cellSize;
}

/// Visits the cells in which the shape may be nearer than `farthest`.
template <class Visit>
void NavigationGrid::ForEachCellAround(const GroundShape& shape, Visit visit) {
    glm::vec2 reach = shape.Reach() + farthest + area.cellSize;
    int first = CellAt(shape.center - reach);
    int last = CellAt(shape.center + reach);
    // A point in a cell can be nearer to the shape than the middle is, by up to the way to the
    // corner.
    float nearEnough = farthest + area.cellSize * toCorner;
    for (int row = first / columns; row <= last / columns; ++row) {
        for (int column = first % columns; column <= last % columns; ++column) {
            int cell = row * columns + column;
            if (shape.DistanceTo(MiddleOf(cell)) < nearEnough) visit(cell);
        }
    }
}

NavigationGrid::ObstacleId NavigationGrid::Add(const GroundShape& shape) {
    ObstacleId id;
    if (freeIds.empty()) {
        id = static_cast<ObstacleId>(shapes.size());
        shapes.push_back(shape);
    } else {
        id = freeIds.back();
        freeIds.pop_back();
        shapes[id] = shape;
    }
    // Must come before the visits, since `Measure` stamps the cells with it.
    version = NewVersion();
    ForEachCellAround(shape, [&](int cell) {
        float distance = shape.DistanceTo(MiddleOf(cell));
        auto& around = obstacles[cell];
        // `Measure` reads only the front of this list and `DistanceAt` stops early in it, so both
        // rely on the order.
        auto place = std::ranges::upper_bound(around, distance, {}, &NearObstacle::distance);
        around.insert(place, {id, distance});
        Measure(cell);
    });
    return id;
}

void NavigationGrid::Remove(ObstacleId id) {
    version = NewVersion();
    // The stored shape is the one that was added, so the same cells are visited and no entry is
    // left behind when the id is used again.
    ForEachCellAround(shapes[id], [&](int cell) {
        std::erase_if(obstacles[cell], [id](const NearObstacle& obstacle) { return obstacle.id == id; });
        Measure(cell);
    });
    freeIds.push_back(id);
}

void NavigationGrid::Measure(int cell) {
    float nearest = obstacles[cell].empty() ? farthest : std::min(farthest, obstacles[cell].front().distance);
    distances[cell] = std::min(nearest, DistanceToEdge(MiddleOf(cell)));
    versions[cell] = version;
}

float NavigationGrid::DistanceToEdge(glm::vec2 point) const {
    glm::vec2 inside = glm::min(point - area.low, area.high - point);
    return std::min(inside.x, inside.y);
}

float NavigationGrid::DistanceAt(glm::vec2 point) const {
    // Negative beyond the edges, so nothing out there is walkable.
    float distance = std::min(DistanceToEdge(point), farthest);
    for (const NearObstacle& obstacle : obstacles[CellAt(point)]) {
        // Moving from the middle to the point gains at most the way to the corner: with cells of
        // 0.5, an obstacle 3 from the middle is still at least 2.645 from the point.
        bool mayBeNearer = obstacle.distance - area.cellSize * toCorner < distance;
        if (!mayBeNearer) break; // nor may those that follow
        distance = std::min(distance, shapes[obstacle.id].DistanceTo(point));
    }
    return distance;
}

Clearance NavigationGrid::ClearanceAt(glm::vec2 point) const {
    glm::vec2 middle = (area.low + area.high) * 0.5f;
    GroundShape inside{.center = middle, .halfSize = (area.high - area.low) * 0.5f};
    Clearance edge = inside.ClearanceOf(point);
    // The area is treated as a shape seen from within: 2 inside the edge its distance is -2, so
    // both signs are turned to give 2 and a way that leads inwards.
    Clearance nearest{-edge.distance, -edge.away};
    for (const NearObstacle& obstacle : obstacles[CellAt(point)]) {
        Clearance found = shapes[obstacle.id].ClearanceOf(point);
        if (found.distance < nearest.distance) nearest = found;
    }
    return nearest;
}

// Walks along the line in strides as long as the free space around the current place. With 2 to
// the next obstacle and a radius of 0.5, the first stride is 1.5.
bool NavigationGrid::IsFree(glm::vec2 from, glm::vec2 to, float radius) const {
    constexpr float shortestStep = 0.1f; // along a wall; a corner can't reach far into the way between two steps
    if (!IsWalkable(to, radius)) return false;
    float length = glm::distance(from, to);
    glm::vec2 direction = length > 0 ? (to - from) / length : glm::vec2(0);
    float spare = DistanceAt(from) - radius;
    for (float travelled = 0; spare >= -tolerance;) {
        if (travelled >= length) return true;
        // Nothing is nearer than this, so the way is free for at least as long.
        travelled = std::min(length, travelled + std::max(spare, shortestStep));
        glm::vec2 here = from + direction * travelled;
        // A lower bound that costs one lookup; the exact distance is worked out only when it
        // leaves less than the shortest step.
        spare = distances[CellAt(here)] - area.cellSize * toCorner - radius;
        if (spare < shortestStep) spare = DistanceAt(here) - radius;
    }
    return false;
}

bool NavigationGrid::CanStep(int cell, int neighbour, float radius) const {
    constexpr float diagonal = 1.41421356f;
    if (distances[cell] < radius || distances[neighbour] < radius) return false;
    // An obstacle between the two would be near to one of them.
    if (distances[cell] + distances[neighbour] >= area.cellSize * diagonal + 2 * radius) return true;
    // Both directions must give the same answer.
    return IsFree(MiddleOf(std::min(cell, neighbour)), MiddleOf(std::max(cell, neighbour)), radius);
}

// Tries the cheapest answer first: the point, then a push out of the obstacles, then the nearest
// cell middle with enough room. Empty if none lies within `maxDistance`.
std::optional<glm::vec2> NavigationGrid::FindWalkable(glm::vec2 point, float radius, float maxDistance) const {
    if (IsWalkable(point, radius)) return point;
    auto beside = StepOut(point, radius);
    if (beside && glm::distance(*beside, point) <= maxDistance) return beside;

    std::optional<glm::vec2> nearest;
    float nearestDistance = maxDistance;
    int first = CellAt(point - maxDistance);
    int last = CellAt(point + maxDistance);
    for (int row = first / columns; row <= last / columns; ++row) {
        for (int column = first % columns; column <= last % columns; ++column) {
            int cell = row * columns + column;
            float distance = glm::distance(MiddleOf(cell), point);
            // The limit shrinks with each find, so the nearest middle remains.
            if (distances[cell] < radius || distance > nearestDistance) continue;
            nearest = MiddleOf(cell);
            nearestDistance = distance;
        }
    }
    return nearest;
}

/// Goes straight away from the nearest obstacle. That is enough at a wall, but not in a narrow place.
std::optional<glm::vec2> NavigationGrid::StepOut(glm::vec2 point, float radius) const {
    constexpr int mostSteps = 4;
    for (int i = 0; i < mostSteps; ++i) {
        Clearance nearest = ClearanceAt(point);
        if (nearest.distance >= radius - tolerance) return point;
        // The distance is negative inside an obstacle: 0.2 deep with a radius of 0.5 means a move
        // of 0.7. In a corner this may lead towards the other wall, which the next step then deals
        // with.
        point += nearest.away * (radius - nearest.distance);
    }
    return IsWalkable(point, radius) ? std::optional(point) : std::nullopt;
}

} // namespace engine
