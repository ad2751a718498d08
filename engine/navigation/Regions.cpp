#include "engine/navigation/Regions.h"

#include "engine/navigation/NavigationGrid.h"

#include <glm/geometric.hpp>

namespace engine {

void Regions::Follow(const NavigationGrid& grid) {
    if (version == grid.Version()) return;
    version = grid.Version();
    numbers.assign(grid.CellCount(), blocked);
    int last = blocked;
    for (int cell = 0; cell < grid.CellCount(); ++cell) {
        if (numbers[cell] == blocked && grid.DistanceOf(cell) >= radius) Flood(grid, cell, ++last);
    }
}

void Regions::Flood(const NavigationGrid& grid, int start, int number) {
    numbers[start] = number;
    toVisit.assign(1, start);
    while (!toVisit.empty()) {
        int cell = toVisit.back();
        toVisit.pop_back();
        grid.ForEachNeighbour(cell, [&](int next, float length) {
            if (numbers[next] != blocked || !grid.CanStep(cell, next, length, radius)) return;
            numbers[next] = number;
            toVisit.push_back(next);
        });
    }
}

int Regions::FindNearest(const NavigationGrid& grid, glm::vec2 place, int region) const {
    int nearest = 0;
    float nearestDistance = std::numeric_limits<float>::max();
    for (int cell = 0; cell < grid.CellCount(); ++cell) {
        if (numbers[cell] != region) continue;
        float distance = glm::distance(grid.MiddleOf(cell), place);
        if (distance >= nearestDistance) continue;
        nearest = cell;
        nearestDistance = distance;
    }
    return nearest;
}

} // namespace engine
