#pragma once
#include <glm/vec3.hpp>

namespace game {

/// Something of a level that may be in the way.
class IObstacle {
public:
    virtual ~IObstacle() = default;
    virtual bool Walkable() const = 0;
    virtual bool PreventBulletGoThrough() const = 0;
    virtual bool PreventDashThrough() const = 0;
    // Its box, seen from its object.
    virtual glm::vec3 BoxColliderSize() const { return glm::vec3(1); }
    virtual glm::vec3 BoxColliderCenter() const { return glm::vec3(0); }
};

} // namespace game
