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
    if (collider.id.slot >= colliders.size()) colliders.resize(collider.id.slot + 1);
    colliders[collider.id.slot] = &collider;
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

void PhysicsScene::Tell(Kind kind, ColliderId to, ColliderId about, const glm::vec3& normal) {
    for (std::size_t i = 0;; ++i) {
        // Looked up anew for each listener, since any call may end either side.
        Collider* collider = Find(to);
        if (!collider) return;
        const auto& components = collider->GetObject().Components();
        CollisionListener* listener = nullptr;
        while (i < components.size() && !(listener = ComponentCast<CollisionListener>(*components[i]))) ++i;
        if (!listener) return;
        Collider* other = Find(about);
        if (!other || collider->IsGoing() || other->IsGoing()) return;
        const Component& component = *components[i];
        try {
            Call(*listener, kind, *other, normal);
        } catch (const std::exception& error) {
            Faults::Report("{} on '{}' failed when '{}' touched it: {}", TypeName(typeid(component)), collider->Name(),
                           other->Name(), error.what());
        }
    }
}

} // namespace engine
