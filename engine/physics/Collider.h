#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/data/Vectors.h"
#include "engine/physics/CollisionWorld.h"

namespace engine {

class PhysicsBody;

/// A shape on a scene object that others touch, while both are active. It follows its object's place, size and layer.
///
/// The object of a passive collider is never told of touches, so two passive ones need not be tested against each
/// other. That keeps crowds cheap.
class Collider : public Component, private TransformWatcher {
public:
    /// A trigger notices what overlaps it; everything else is solid.
    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool trigger);

    /// Middle of the shape, seen from the object.
    const glm::vec3& Center() const { return center; }
    void SetCenter(const glm::vec3& newCenter);

    /// Where it lies in the world, whether switched on or not.
    PlacedShape Placed() const;

    /// Moves with a body, mover or agent; everything else belongs to the level.
    bool IsCarried();
    /// Of the physics scene's world; names nothing while the collider is switched off.
    ColliderId Id() const { return id; }

    void OnEnabled() override;
    void OnDisabled() override;

    REFLECT(Collider, isTrigger, isPassive, center)

protected:
    virtual CollisionShape ShapeAt(const glm::vec3& scale) const = 0;
    /// The physics takes changes over with its next step or query.
    void ShapeChanged();

private:
    friend class PhysicsScene;
    friend class PhysicsBody;
    friend class CollisionCarrier;

    void OnMoved() override { ShapeChanged(); }
    void OnNewParents() override { CarrierChanged(); }
    void CarrierChanged();
    void FindCarrier();
    void ForgetWay();
    ColliderSetup Setup();

    bool isTrigger = false;
    bool isPassive = false;
    glm::vec3 center{0};

    // Kept by the physics scene.
    ColliderId id;
    std::int32_t placeInQueue = -1;

    bool isCarrierKnown = false;
    std::uint32_t owner = 0; // the carrier's number; 0 without one
    Ref<PhysicsBody> body;
};

class SphereCollider : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float newRadius);

    REFLECT_DERIVED(SphereCollider, Collider, radius)

protected:
    CollisionShape ShapeAt(const glm::vec3& scale) const override;

private:
    float radius = 0.5f;
};

class BoxCollider : public Collider {
public:
    const glm::vec3& Size() const { return size; }
    void SetSize(const glm::vec3& newSize);

    REFLECT_DERIVED(BoxCollider, Collider, size)

protected:
    CollisionShape ShapeAt(const glm::vec3& scale) const override;

private:
    glm::vec3 size{1};
};

/// Stands upright in its object.
class CapsuleCollider : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float newRadius);
    /// From tip to tip.
    float Height() const { return height; }
    void SetHeight(float newHeight);

    REFLECT_DERIVED(CapsuleCollider, Collider, radius, height)

protected:
    CollisionShape ShapeAt(const glm::vec3& scale) const override;

private:
    float radius = 0.5f;
    float height = 2;
};

} // namespace engine
