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

    using ObstacleId = std::uint32_t;
    ObstacleId Add(const GroundShape& shape);
    void Remove(ObstacleId id);

    // Places
    float DistanceAt(glm::vec2 point) const;
    bool IsWalkable(glm::vec2 point, float radius) const { return DistanceAt(point) >= radius - tolerance; }
    /// Whether somebody of this radius can go in a straight line.
    bool IsFree(glm::vec2 from, glm::vec2 to, float radius) const;
    /// The point itself or a place close to it where somebody of this radius can stand.
    std::optional<glm::vec2> FindWalkable(glm::vec2 point, float radius, float maxDistance) const;

    // Cells, for searches
    int CellCount() const { return columns * rows; }
    float CellSize() const { return area.cellSize; }
    int CellAt(glm::vec2 point) const;
    glm::vec2 MiddleOf(int cell) const;
    /// Distance from the middle of a cell to the next obstacle.
    float DistanceOf(int cell) const { return distances[cell]; }
    int Columns() const { return columns; }
    /// Whether somebody gets from the middle of a cell to that of a neighbour, and back.
    bool CanStep(int cell, int neighbour, float radius) const;
    /// Changes with each obstacle that comes or goes, and differs from that of all other grids.
    std::uint32_t Version() const { return version; }
    /// That of the last change around a cell.
    std::uint32_t VersionOf(int cell) const { return versions[cell]; }
    /// Tells grids apart.
    std::uint32_t Number() const { return number; }

private:
    static constexpr float tolerance = 0.01f;

    struct NearObstacle {
        ObstacleId id;
        float distance; // from the middle of the cell
    };

    template <class Visit>
    void ForEachCellAround(const GroundShape& shape, Visit visit);
    Clearance ClearanceAt(glm::vec2 point) const;
    std::optional<glm::vec2> StepOut(glm::vec2 point, float radius) const;
    static std::uint32_t NewVersion();
    float DistanceToEdge(glm::vec2 point) const;
    void Measure(int cell);

    Area area;
    int columns;
    int rows;
    std::vector<float> distances;                     // of the cells
    std::vector<std::vector<NearObstacle>> obstacles; // that may matter anywhere in the cell, the nearest first
    std::vector<GroundShape> shapes;
    std::vector<ObstacleId> freeIds;
    std::uint32_t number = NewVersion();
    std::uint32_t version = number;
    std::vector<std::uint32_t> versions; // of the cells
};

} // namespace engine
