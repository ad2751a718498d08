#pragma once
#include "engine/core/Component.h"
#include "engine/data/Vectors.h"
#include "engine/navigation/NavigationGrid.h"
#include "engine/navigation/PathFinder.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Collider;

/// The ground that agents walk on: free of all solid colliders that belong to the level. The surface built last counts.
class NavigationSurface : public Component {
public:
    std::vector<std::string> layers; // of the colliders that block or are the ground; none named means all
    float cellSize = 0.5f;           // gaps should be wider than an agent by half of this
    glm::vec3 size{0};               // around its object; zero takes in all colliders that it finds

    /// Looks at the whole level anew.
    void Build();
    /// Looks again at a part of it, after something broke or was put up there.
    void Update(const glm::vec3& center, const glm::vec3& halfSize);

    /// None before it is built. For searches of one's own.
    const NavigationGrid* Grid() const { return grid.get(); }
    /// The point itself, or the next place on the ground where somebody of this radius can stand.
    std::optional<glm::vec3> FindWalkable(const glm::vec3& point, float radius, float maxDistance) const;

    void OnDisabled() override;

    REFLECT(NavigationSurface, layers, cellSize, size)

private:
    /// A collider of the level that stands in the way.
    struct Blocker {
        Ref<Collider> collider;
        NavigationGrid::ObstacleId id;
    };

    std::vector<Collider*> FindLevel(const glm::vec3& center, const glm::vec3& halfSize) const;
    NavigationGrid::Area AreaOf(const std::vector<Collider*>& level) const;
    void AddBlockers(const std::vector<Collider*>& level);

    std::shared_ptr<NavigationGrid> grid;
    std::vector<Blocker> blockers;
};

} // namespace engine
