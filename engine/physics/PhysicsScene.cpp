#include "engine/physics/PhysicsScene.h"

#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/TypeName.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionListener.h"
#include "engine/physics/Layers.h"
#include "engine/physics/PhysicsBody.h"

namespace engine {
namespace {

using Kind = CollisionEvent::Kind;

void Call(CollisionListener& listener, Kind kind, Collider& other, const glm::vec3& normal) {
    switch (kind) {
    case Kind::TriggerEnter: return listener.OnTriggerEnter(other);
    case Kind::TriggerStay: return listener.OnTriggerStay(other);
    case Kind::TriggerExit: return listener.OnTriggerExit(other);
    case Kind::ContactEnter: return listener.OnCollisionEnter({other, normal});
    case Kind::ContactStay: return listener.OnCollisionStay({other, normal});
    case Kind::ContactExit: return listener.OnCollisionExit({other, normal});
    }
}

} // namespace

PhysicsScene::PhysicsScene() {
    world.layers = Layers::Matrix();
    world.onStopped = [this](ColliderId id, const glm::vec3& shift) { PutBack(id, shift); };
    Loop& loop = App::Current().GetLoop();
    // New bullets are known at their muzzle before a frame hook moves them.
    loop.onInput.Add(this, [this] { Update(); });
    loop.onPhysics.Add(this, [this] { Step(); });
}

PhysicsScene::~PhysicsScene() {
    Loop& loop = App::Current().GetLoop();
    loop.onInput.RemoveAllOf(this);
    loop.onPhysics.RemoveAllOf(this);
}

CollisionWorld& PhysicsScene::World() {
    Update();
    return world;
}

Collider* PhysicsScene::Find(ColliderId id) const {
    Collider* collider = id.slot < colliders.size() ? colliders[id.slot] : nullptr;
    return collider && collider->id == id ? collider : nullptr;
}

void PhysicsScene::Enqueue(Collider& collider) {
    if (collider.placeInQueue >= 0) return;
    collider.placeInQueue = static_cast<std::int32_t>(changed.size());
    changed.push_back(&collider);
}

void PhysicsScene::Remove(Collider& collider) {
    if (collider.placeInQueue >= 0) changed[collider.placeInQueue] = nullptr;
    collider.placeInQueue = -1;
    if (Find(collider.id)) colliders[collider.id.slot] = nullptr;
    world.Remove(collider.id);
    collider.id = {};
}

void PhysicsScene::Update() {
    for (std::size_t i = 0; i < changed.size(); ++i) {
        if (changed[i]) Update(*changed[i]);
    }
    changed.clear();
}

void PhysicsScene::Update(Collider& collider) {
    collider.placeInQueue = -1;
    ColliderSetup setup = collider.Setup();
    if (glm::any(glm::isnan(setup.position))) {
        Faults::Report("The collider of '{}' is at no place at all", collider.Name());
        return;
    }
    if (Find(collider.id)) {
        world.Change(collider.id, setup);
        return;
    }
    collider.id = world.Add(setup);
    if (collider.id.slot >= colliders.size()) {
        colliders.resize(collider.id.slot + 1);
        listeners.resize(colliders.size());
    }
    colliders[collider.id.slot] = &collider;
    listeners[collider.id.slot] = {};
}

void PhysicsScene::Step() {
    Update();
    world.Step([this](const CollisionEvent& event) {
        Tell(event.kind, event.first, event.second, event.normal);
        Tell(event.kind, event.second, event.first, -event.normal);
    });
}

void PhysicsScene::PutBack(ColliderId id, const glm::vec3& shift) {
    Collider* bullet = Find(id);
    if (bullet && bullet->body) bullet->body->PutBack(shift);
}

const PhysicsScene::ListenerPlaces& PhysicsScene::ListenersOf(const Collider& collider) {
    const SceneObject& object = collider.GetObject();
    ListenerPlaces& places = listeners[collider.id.slot];
    if (places.componentsVersion == object.ComponentsVersion()) return places;
    places = {.componentsVersion = object.ComponentsVersion()};
    for (std::uint32_t i = 0; i < object.Components().size(); ++i) {
        if (!ComponentCast<CollisionListener>(*object.Components()[i])) continue;
        if (places.end == 0) places.first = i;
        places.end = i + 1;
    }
    return places;
}

void PhysicsScene::Tell(Kind kind, ColliderId to, ColliderId about, const glm::vec3& normal) {
    for (std::uint32_t i = 0;; ++i) {
        // Looked up anew for each listener, since any call may end either side.
        Collider* collider = Find(to);
        if (!collider || collider->isPassive) return;
        const ListenerPlaces& places = ListenersOf(*collider);
        i = std::max(i, places.first);
        if (i >= places.end) return;
        Component& component = *collider->GetObject().Components()[i];
        auto* listener = ComponentCast<CollisionListener>(component);
        if (!listener) continue;
        Collider* other = Find(about);
        if (!other || collider->IsGoing() || other->IsGoing()) return;
        try {
            Call(*listener, kind, *other, normal);
        } catch (const std::exception& error) {
            Faults::Report("{} on '{}' failed when '{}' touched it: {}", TypeName(typeid(component)), collider->Name(),
                           other->Name(), error.what());
        }
    }
}

} // namespace engine
