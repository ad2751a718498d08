#pragma once
#include <cstdint>

namespace engine {

class SceneObject;

/// Implemented by components that move their object: body, mover and path agent. The colliders on and below the object
/// then count as one moving thing, whose parts ignore each other. Of several above a collider the nearest counts.
class CollisionCarrier {
public:
    CollisionCarrier();

    /// Stands for everything that is carried along.
    std::uint32_t OwnerNumber() const { return number; }

protected:
    ~CollisionCarrier() = default;

    /// To be called whenever it becomes active or inactive.
    static void TellCollidersBelow(SceneObject& object);

private:
    std::uint32_t number;
};

} // namespace engine
