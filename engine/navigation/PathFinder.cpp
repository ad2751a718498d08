/*
 * Finds a way in two stages: A* over the cells, then a straightening that keeps the corners where
 * the view ends. `Find` tries the straight line first, then asks `Regions` what is connected, so
 * that `Search` is only sent to a cell it can reach. `Search` leaves its result in `nodes`, and
 * `PullTight` must read it before the next search overwrites it.
 */
#include "engine/navigation/PathFinder.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace engine {
namespace {

constexpr float diagonal = 1.41421356f;

/// Length of the shortest way over the grid if nothing were in the way.
float WayOverGrid(glm::vec2 from, glm::vec2 to) {
    glm::vec2 offset = glm::abs(to - from);
    // For an offset of 3 by 1 this is 3 + 0.414: two straight steps and a diagonal one. As an
    // estimate it must not exceed the real cost, or the first way to reach the goal might not be
    // the shortest.
    return std::max(offset.x, offset.y) + (diagonal - 1) * std::min(offset.x, offset.y);
}

/// The cell through which a place is connected with the others. Its own may have its middle in an obstacle.
std::optional<int> FindEntry(const NavigationGrid& grid, glm::vec2 place, float radius) {
    std::optional<int> nearest;
    float nearestDistance = 0;
    for (int side = 0; side < 9; ++side) {
        int cell = grid.CellAt(place + glm::vec2(side % 3 - 1, side / 3 - 1) * grid.CellSize());
        float distance = glm::distance(place, grid.MiddleOf(cell));
        if (grid.DistanceOf(cell) < radius || (nearest && distance >= nearestDistance)) continue;
        // Being near is not enough: an obstacle may lie between the place and the middle of the
        // cell, and the leg between them must be free.
        if (!grid.IsFree(place, grid.MiddleOf(cell), radius)) continue;
        nearest = cell;
        nearestDistance = distance;
    }
    return nearest;
}

} // namespace

// From (0, 0) over the corners (3, 0) and (3, 4) it is 3 + 4 = 7. Without corners it is 0, so a
// path that was not found looks like one at its end; the status tells them apart.
float GroundPath::LengthFrom(glm::vec2 start) const {
    float length = 0;
    for (glm::vec2 corner : corners) {
        length += glm::distance(start, corner);
        start = corner;
    }
    return length;
}

GroundPath PathFinder::Find(const NavigationGrid& grid, glm::vec2 from, glm::vec2 to, float radius) {
    constexpr float aside = 3; // how far a place may lie inside an obstacle
    auto start = grid.FindWalkable(from, radius, aside);
    if (!start) return {};
    auto goal = grid.FindWalkable(to, radius, aside);
    if (goal && grid.IsFree(*start, *goal, radius)) return {PathStatus::Complete, {*goal}};

    auto startCell = FindEntry(grid, *start, radius);
    if (!startCell) return {};
    auto goalCell = goal ? FindEntry(grid, *goal, radius) : std::nullopt;
    const Regions& connected = RegionsFor(grid, radius);
    int region = connected.Of(*startCell);
    if (!goalCell || connected.Of(*goalCell) != region) {
        // Measured from `to`, as there may be no walkable goal. The region holds at least the
        // start's own cell, so there is one to find.
        int nearest = connected.FindNearest(grid, to, region);
        Search(grid, connected, *startCell, nearest);
        return {PathStatus::Partial, PullTight(grid, *start, nearest, radius)};
    }
    Search(grid, connected, *startCell, *goalCell);
    GroundPath path{PathStatus::Complete, PullTight(grid, *start, *goalCell, radius)};
    // The last cell only led to the goal, and may not be needed to get there.
    glm::vec2 before = path.corners.size() > 1 ? path.corners[path.corners.size() - 2] : *start;
    if (grid.IsFree(before, *goal, radius)) path.corners.pop_back();
    path.corners.push_back(*goal);
    return path;
}

const Regions& PathFinder::RegionsFor(const NavigationGrid& grid, float radius) {
    constexpr std::size_t mostRadii = 8;
    auto found = std::find_if(regions.begin(), regions.end(), [&](auto& one) { return one.Radius() == radius; });
    if (found == regions.end()) {
        // The radius that was added first makes room, however lately it was used.
        if (regions.size() == mostRadii) regions.erase(regions.begin());
        found = regions.emplace(regions.end(), radius);
    }
    found->Follow(grid);
    return *found;
}

/// The goal must be connected with the start. Leaves the way in the nodes.
void PathFinder::Search(const NavigationGrid& grid, const Regions& connected, int start, int goal) {
    nodes.resize(grid.CellCount());
    open.clear();
    // A new number makes the nodes of earlier searches stale at once, so they need no clearing.
    ++search;
    glm::vec2 goalMiddle = grid.MiddleOf(goal);
    Offer(start, -1, 0, 0);
    while (!open.empty()) {
        int cell = open.front().cell;
        std::pop_heap(open.begin(), open.end());
        open.pop_back();
        if (cell == goal) return;
        // A cell offered at cost 5 and again at cost 4 lies in the heap twice. The cheaper entry
        // comes out first, and the other is skipped here.
        if (std::exchange(nodes[cell].isDone, true)) continue;
        connected.ForEachStep(cell, [&](int next, bool isDiagonal) {
            const Node& node = nodes[next];
            float cost = nodes[cell].cost + grid.CellSize() * (isDiagonal ? diagonal : 1);
            if (node.search == search && (node.isDone || node.cost <= cost)) return;
            Offer(next, cell, cost, WayOverGrid(grid.MiddleOf(next), goalMiddle));
        });
    }
    throw std::logic_error("no way between connected cells");
}

void PathFinder::Offer(int cell, int cameFrom, float cost, float rest) {
    nodes[cell] = {.search = search, .cameFrom = cameFrom, .cost = cost};
    open.push_back({cost + rest, cell});
    std::push_heap(open.begin(), open.end());
}

/// Walks the found cells and keeps only those corners at which the view ends.
std::vector<glm::vec2> PathFinder::PullTight(const NavigationGrid& grid, glm::vec2 from, int lastCell,
                                             float radius) const {
    std::vector<glm::vec2> middles;
    for (int cell = lastCell; cell >= 0; cell = nodes[cell].cameFrom) middles.push_back(grid.MiddleOf(cell));
    std::reverse(middles.begin(), middles.end());
    std::vector<glm::vec2> corners;
    // If `from` sees the middles 1 and 2 but not 3, middle 2 becomes a corner and the view goes on
    // from there. The legs stay free, because one can step between neighbouring cells of the way
    // and `FindEntry` has checked the leg to the first.
    for (std::size_t i = 0; i + 1 < middles.size(); ++i) {
        if (grid.IsFree(from, middles[i + 1], radius)) continue;
        from = middles[i];
        corners.push_back(from);
    }
    corners.push_back(middles.back());
    return corners;
}

} // namespace engine
