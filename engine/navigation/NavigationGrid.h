#pragma once
#include "engine/navigation/GroundShape.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

/// Where one can walk. Each cell of a grid over the ground knows how far the next obstacle is from its middle, so one
/// grid serves agents of every size. Obstacles come and go one by one, and only the cells around them are worked out
/// anew. Knows no scene objects.
class NavigationGrid {
public:
    /// Distances are known up to here; no agent may have a larger radius.
    static constexpr float farthest = 3;

    struct Area {
        glm::vec2 low{0};
        glm::vec2 high{0};
        float cellSize = 0.5f;
    };
    /// The first cell has its middle in the low corner. Beyond the edges nobody walks.
    explicit NavigationGrid(const Area& area);

    using ObstacleId = uint32_t;
    ObstacleId Add(const GroundShape& shape);
    void Remove(ObstacleId id);

    // --- places
    float DistanceAt(glm::vec2 point) const;
    bool IsWalkable(glm::vec2 point, float radius) const { return DistanceAt(point) >= radius - tolerance; }
    /// Whether somebody of this radius can go in a straight line.
    bool IsFree(glm::vec2 from, glm::vec2 to, float radius) const;
    /// The point itself or a place close to it where somebody of this radius can stand.
    std::optional<glm::vec2> FindWalkable(glm::vec2 point, float radius, float maxDistance) const;

    // --- cells, for searches
    int CellCount() const { return columns * rows; }
    float CellSize() const { return area.cellSize; }
    int CellAt(glm::vec2 point) const;
    glm::vec2 MiddleOf(int cell) const;
    /// Distance from the middle of a cell to the next obstacle.
    float DistanceOf(int cell) const { return distances[cell]; }
    /// Calls `visit(cell, distance)` for the up to eight cells around.
    template <class Visit>
    void ForEachNeighbour(int cell, Visit visit) const;
    /// Whether somebody gets from the middle of a cell to that of a neighbour, `length` away.
    bool CanStep(int from, int to, float length, float radius) const;
    /// Changes with each obstacle that comes or goes, and differs from that of all other grids.
    uint32_t Version() const { return version; }

private:
    static constexpr float tolerance = 0.01f;

    template <class Visit>
    void ForEachCellAround(const GroundShape& shape, Visit visit);
    Clearance ClearanceAt(glm::vec2 point) const;
    std::optional<glm::vec2> StepOut(glm::vec2 point, float radius) const;
    static uint32_t NewVersion();
    float DistanceToEdge(glm::vec2 point) const;
    void Measure(int cell);

    Area area;
    int columns;
    int rows;
    std::vector<float> distances;                   // of the cells
    std::vector<std::vector<ObstacleId>> obstacles; // near enough to matter anywhere in the cell
    std::vector<GroundShape> shapes;
    std::vector<ObstacleId> freeIds;
    uint32_t version = NewVersion();
};

template <class Visit>
void NavigationGrid::ForEachNeighbour(int cell, Visit visit) const {
    constexpr float diagonal = 1.41421356f;
    int column = cell % columns;
    int row = cell / columns;
    for (int toRow = std::max(row - 1, 0); toRow <= std::min(row + 1, rows - 1); ++toRow) {
        for (int toColumn = std::max(column - 1, 0); toColumn <= std::min(column + 1, columns - 1); ++toColumn) {
            if (toRow == row && toColumn == column) continue;
            bool isDiagonal = toRow != row && toColumn != column;
            visit(toRow * columns + toColumn, area.cellSize * (isDiagonal ? diagonal : 1));
        }
    }
}

} // namespace engine
