#pragma once
#include "engine/core/App.h"
#include "engine/core/Watched.h"
#include "engine/physics/CollisionWorld.h"

#include <vector>

namespace engine {

class Collider;

/// The collision world of one app. Takes over what its colliders have become before each step and each question, and
/// tells their objects what touched. Made with the first collider.
class PhysicsScene : public Watched {
public:
    PhysicsScene();
    ~PhysicsScene();
    PhysicsScene(const PhysicsScene&) = delete;

    /// Up to date with all transforms.
    CollisionWorld& World();
    /// None for a collider that has left since.
    Collider* Find(ColliderId id) const;

private:
    friend class Collider;

    /// Where the listeners stand among the components of a collider's object.
    struct ListenerPlaces {
        std::optional<std::uint32_t> componentsVersion; // none before the first search
        std::uint32_t first = 0;
        std::uint32_t end = 0;
    };

    void Enqueue(Collider& collider);
    void Remove(Collider& collider);

    void Step();
    void Update();
    void Update(Collider& collider);
    void PutBack(ColliderId id, const glm::vec3& shift);
    const ListenerPlaces& ListenersOf(const Collider& collider);
    void Tell(CollisionEvent::Kind kind, ColliderId to, ColliderId about, const glm::vec3& normal);

    CollisionWorld world;
    std::vector<Collider*> colliders;      // by their slots in the world
    std::vector<ListenerPlaces> listeners; // likewise
    std::vector<Collider*> changed;        // none for those that left meanwhile
};

inline const PerApp<PhysicsScene> physicsScene;

} // namespace engine
