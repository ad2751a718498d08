#pragma once
#include <glm/vec3.hpp>

namespace engine {

class Collider;

/// Two solid colliders that touch, seen from one of them.
struct Contact {
    Collider& other;
    glm::vec3 normal; // out of the other's surface
};

/// Implemented by components that want to know what touches the colliders on their own object; both sides are told.
/// Stays come with every physics step. A collider that is switched off or destroyed leaves at once and without an exit.
class CollisionListener {
public:
    virtual void OnTriggerEnter(Collider& other) {}
    virtual void OnTriggerStay(Collider& other) {}
    virtual void OnTriggerExit(Collider& other) {}
    virtual void OnCollisionEnter(const Contact& contact) {}
    virtual void OnCollisionStay(const Contact& contact) {}
    virtual void OnCollisionExit(const Contact& contact) {}

protected:
    ~CollisionListener() = default;
};

} // namespace engine
