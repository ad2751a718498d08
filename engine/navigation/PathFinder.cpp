#include "engine/navigation/PathFinder.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>

namespace engine {
namespace {

constexpr float diagonal = 1.41421356f;

/// Length of the shortest way over the grid if nothing were in the way.
float WayOverGrid(glm::vec2 from, glm::vec2 to) {
    glm::vec2 offset = glm::abs(to - from);
    return std::max(offset.x, offset.y) + (diagonal - 1) * std::min(offset.x, offset.y);
}

/// Whether one gets from the middle of a cell to that of its neighbour.
bool CanStep(const NavigationGrid& grid, int from, int to, float length, float radius) {
    if (grid.DistanceOf(to) < radius) return false;
    // An obstacle between the two would be near to one of them.
    if (grid.DistanceOf(from) + grid.DistanceOf(to) >= length + 2 * radius) return true;
    return grid.IsFree(grid.MiddleOf(from), grid.MiddleOf(to), radius);
}

/// The cell through which a place is connected with the others. Its own may have its middle in an obstacle.
std::optional<int> FindEntry(const NavigationGrid& grid, glm::vec2 place, float radius) {
    std::optional<int> nearest;
    float nearestDistance = 0;
    for (int side = 0; side < 9; ++side) {
        int cell = grid.CellAt(place + glm::vec2(side % 3 - 1, side / 3 - 1) * grid.CellSize());
        float distance = glm::distance(place, grid.MiddleOf(cell));
        if (grid.DistanceOf(cell) < radius || (nearest && distance >= nearestDistance)) continue;
        if (!grid.IsFree(place, grid.MiddleOf(cell), radius)) continue;
        nearest = cell;
        nearestDistance = distance;
    }
    return nearest;
}

} // namespace

float GroundPath::LengthFrom(glm::vec2 start) const {
    float length = 0;
    for (glm::vec2 corner : corners) {
        length += glm::distance(start, corner);
        start = corner;
    }
    return length;
}

GroundPath PathFinder::Find(const NavigationGrid& grid, glm::vec2 from, glm::vec2 to, float radius) {
    constexpr float farthestGoal = 3; // a goal deeper inside an obstacle can't be meant
    auto start = grid.FindWalkable(from, radius, farthestGoal);
    auto goal = grid.FindWalkable(to, radius, farthestGoal);
    if (!start || !goal) return {};
    if (grid.IsFree(*start, *goal, radius)) return {PathStatus::Complete, {*goal}};

    auto startCell = FindEntry(grid, *start, radius);
    auto goalCell = FindEntry(grid, *goal, radius);
    if (!startCell || !goalCell) return {};
    int lastCell = Search(grid, *startCell, *goalCell, radius);
    GroundPath path{PathStatus::Partial, PullTight(grid, *start, lastCell, radius)};
    if (lastCell != *goalCell) return path;

    // The last cell only led to the goal, and may not be needed to get there.
    path.status = PathStatus::Complete;
    glm::vec2 before = path.corners.size() > 1 ? path.corners[path.corners.size() - 2] : *start;
    if (grid.IsFree(before, *goal, radius)) path.corners.pop_back();
    path.corners.push_back(*goal);
    return path;
}

/// Returns the goal or, when it can't be reached, the cell nearest to it that can.
int PathFinder::Search(const NavigationGrid& grid, int start, int goal, float radius) {
    nodes.resize(grid.Columns() * grid.Rows());
    open.clear();
    ++search;
    glm::vec2 goalMiddle = grid.MiddleOf(goal);
    int nearest = start;
    float nearestRest = WayOverGrid(grid.MiddleOf(start), goalMiddle);
    Offer(start, -1, 0, nearestRest);
    while (!open.empty()) {
        int cell = open.front().cell;
        std::pop_heap(open.begin(), open.end());
        open.pop_back();
        if (nodes[cell].isDone) continue;
        nodes[cell].isDone = true;
        if (cell == goal) return goal;
        float rest = WayOverGrid(grid.MiddleOf(cell), goalMiddle);
        if (rest < nearestRest) {
            nearest = cell;
            nearestRest = rest;
        }
        VisitNeighbours(grid, cell, goal, radius);
    }
    return nearest;
}

void PathFinder::VisitNeighbours(const NavigationGrid& grid, int cell, int goal, float radius) {
    int column = cell % grid.Columns();
    int row = cell / grid.Columns();
    for (int toRow = std::max(row - 1, 0); toRow <= std::min(row + 1, grid.Rows() - 1); ++toRow) {
        for (int toColumn = std::max(column - 1, 0); toColumn <= std::min(column + 1, grid.Columns() - 1); ++toColumn) {
            int next = toRow * grid.Columns() + toColumn;
            const Node& node = nodes[next];
            if (node.search == search && node.isDone) continue;
            float length = grid.CellSize() * (toRow != row && toColumn != column ? diagonal : 1);
            float cost = nodes[cell].cost + length;
            if (node.search == search && node.cost <= cost) continue;
            if (!CanStep(grid, cell, next, length, radius)) continue;
            Offer(next, cell, cost, WayOverGrid(grid.MiddleOf(next), grid.MiddleOf(goal)));
        }
    }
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
    for (size_t i = 0; i + 1 < middles.size(); ++i) {
        if (grid.IsFree(from, middles[i + 1], radius)) continue;
        from = middles[i];
        corners.push_back(from);
    }
    corners.push_back(middles.back());
    return corners;
}

} // namespace engine
