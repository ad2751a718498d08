#pragma once
#include "engine/physics/CharacterMover.h"
#include "engine/physics/PhysicsBody.h"
#include "game/arena/entities/body/ColliderDetector.h"

namespace arena {

/// The physical shape of an entity. What concerns the trigger is skipped while there is none.
class AEntityCollider : public engine::Component {
public:
    engine::Ref<ColliderDetector> colliderDetector; // may be none
    REFLECT(AEntityCollider, colliderDetector)

    /// How much room the entity needs where it lands: by default half the diagonal of the trigger's bounding box.
    virtual float GetBoundaryRadius() const;
    virtual void SetColliderSize(const AColliderSizeData* size) = 0;
    virtual void SetColliderActive(bool isActive);
    virtual void SetColliderIsTrigger(bool isTrigger);
    virtual engine::PhysicsBody* GetRigidbody() const { return nullptr; }

protected:
    engine::Collider* Volume() const { return colliderDetector ? colliderDetector->GetCollider() : nullptr; }
};

/// A solid capsule that walks, and a trigger of the same size.
class HeroColliderController : public AEntityCollider {
public:
    engine::Ref<engine::CharacterMover> characterController;
    engine::Ref<engine::PhysicsBody> rigidbody;
    REFLECT_DERIVED(HeroColliderController, AEntityCollider, characterController, rigidbody)

    float GetBoundaryRadius() const override { return characterController->Radius(); }
    /// Throws `std::invalid_argument` for anything but a `HeroColliderSize`.
    void SetColliderSize(const AColliderSizeData* size) override;
    void SetColliderActive(bool isActive) override;
    engine::PhysicsBody* GetRigidbody() const override { return rigidbody.Get(); }
};

/// Only a trigger, of any shape.
class ArenaProjectileColliderController : public AEntityCollider {
public:
    REFLECT_DERIVED(ArenaProjectileColliderController, AEntityCollider)

    void SetColliderSize(const AColliderSizeData* size) override;
};

} // namespace arena
