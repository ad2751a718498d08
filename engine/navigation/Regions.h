#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

namespace engine {

class NavigationGrid;

/// Which cells of a grid are connected for somebody of one radius. Worked out when first asked for, and again when the
/// grid has changed.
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

private:
    void Flood(const NavigationGrid& grid, int start, int number);

    float radius;
    uint32_t version = 0;
    std::vector<int> numbers;
    std::vector<int> toVisit;
};

} // namespace engine
