#pragma once
#include "engine/navigation/GroundShape.h"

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
    int Columns() const { return columns; }
    int Rows() const { return rows; }
    float CellSize() const { return area.cellSize; }
    int CellAt(glm::vec2 point) const;
    glm::vec2 MiddleOf(int cell) const;
    /// Distance from the middle of a cell to the next obstacle.
    float DistanceOf(int cell) const { return distances[cell]; }
    /// Grows with each obstacle that comes or goes.
    uint32_t Version() const { return version; }

private:
    static constexpr float tolerance = 0.01f;

    template <class Visit>
    void ForEachCellAround(const GroundShape& shape, Visit visit);
    Clearance ClearanceAt(glm::vec2 point) const;
    std::optional<glm::vec2> StepOut(glm::vec2 point, float radius) const;
    float DistanceToEdge(glm::vec2 point) const;
    void Measure(int cell);

    Area area;
    int columns;
    int rows;
    std::vector<float> distances;                   // of the cells
    std::vector<std::vector<ObstacleId>> obstacles; // near enough to matter anywhere in the cell
    std::vector<GroundShape> shapes;
    std::vector<ObstacleId> freeIds;
    uint32_t version = 0;
};

} // namespace engine
