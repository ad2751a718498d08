#pragma once
#include <bit>
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

namespace engine {

class NavigationGrid;

/// Where somebody of one radius can go on a grid: from which cell to which of its neighbours, and what is connected.
/// Worked out when first asked for, and again around whatever has changed in the grid.
class Regions {
public:
    static constexpr int blocked = 0;

    explicit Regions(float radius) : radius(radius) {}
    float Radius() const { return radius; }

    void Follow(const NavigationGrid& grid);
    /// Cells with the same number can be reached from each other.
    int Of(int cell) const { return numbers[cell]; }
    /// The cell of a region that lies nearest to a place outside.
    int FindNearest(const NavigationGrid& grid, glm::vec2 place, int region) const;

    /// Calls `visit(next, isDiagonal)` for the cells around that can be reached in one step.
    template <class Visit>
    void ForEachStep(int cell, Visit visit) const {
        for (unsigned left = steps[cell]; left != 0; left &= left - 1) {
            int direction = std::countr_zero(left);
            visit(cell + offsets[direction], direction % 2 != 0);
        }
    }

private:
    void Measure(const NavigationGrid& grid, int cell);
    void Flood(int start, int number);

    float radius;
    std::uint32_t gridNumber = 0;
    std::uint32_t version = 0;
    int offsets[8]{};                // from a cell to its neighbours, the odd ones diagonal; opposite ones are 4 apart
    std::vector<std::uint8_t> steps; // of each cell, one bit for each neighbour
    std::vector<int> numbers;
    std::vector<int> toVisit;
};

} // namespace engine
