/*
 * Keeps, for one radius, which steps between neighbouring cells are open and which cells hang
 * together. `Follow` must run before anything is asked: it measures the steps around changed
 * cells, then floods over them to number the regions. `PathFinder` searches over the same steps,
 * so both agree on what is connected.
 */
#include "engine/navigation/Regions.h"

#include "engine/navigation/NavigationGrid.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>

namespace engine {

void Regions::Follow(const NavigationGrid& grid) {
    if (version == grid.Version()) return;
    if (gridNumber != grid.Number()) {
        gridNumber = grid.Number();
        version = 0;
        int row = grid.Columns();
        // With 10 columns these are 1, 11, 10, 9, -1, -11, -10, -9.
        std::ranges::copy(std::array{1, row + 1, row, row - 1, -1, -row - 1, -row, 1 - row}, offsets);
        steps.assign(grid.CellCount(), 0);
    }
    for (int cell = 0; cell < grid.CellCount(); ++cell) {
        if (grid.VersionOf(cell) > version) Measure(grid, cell);
    }
    version = grid.Version();

    // Everything is numbered again, since one changed cell can split or join regions that reach
    // far beyond it.
    numbers.assign(grid.CellCount(), blocked);
    int last = blocked;
    for (int cell = 0; cell < grid.CellCount(); ++cell) {
        if (numbers[cell] == blocked && grid.DistanceOf(cell) >= radius) Flood(cell, ++last);
    }
}

/// Finds out anew between which neighbours and this cell one can go, in both directions.
void Regions::Measure(const NavigationGrid& grid, int cell) {
    int column = cell % grid.Columns();
    for (int direction = 0; direction < 8; ++direction) {
        int next = cell + offsets[direction];
        // With 10 columns, cell 19 plus 1 is 20, which lies in column 0 and not beside column 9,
        // so this step over the edge is dropped.
        if (next < 0 || next >= grid.CellCount() || std::abs(next % grid.Columns() - column) > 1) continue;
        bool isOpen = grid.CanStep(cell, next, radius);
        int back = (direction + 4) % 8;
        steps[cell] = static_cast<std::uint8_t>((steps[cell] & ~(1 << direction)) | isOpen << direction);
        // The neighbour may not have changed itself and would otherwise keep an outdated bit for
        // the way back.
        steps[next] = static_cast<std::uint8_t>((steps[next] & ~(1 << back)) | isOpen << back);
    }
}

void Regions::Flood(int start, int number) {
    numbers[start] = number;
    toVisit.assign(1, start);
    while (!toVisit.empty()) {
        int cell = toVisit.back();
        toVisit.pop_back();
        ForEachStep(cell, [&](int next, bool) {
            if (numbers[next] != blocked) return;
            // Numbered before it is visited, so that no cell is queued twice.
            numbers[next] = number;
            toVisit.push_back(next);
        });
    }
}

int Regions::FindNearest(const NavigationGrid& grid, glm::vec2 place, int region) const {
    // Stays 0 if no cell has this number, so the region must be one in use.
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
