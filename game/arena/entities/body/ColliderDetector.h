#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionListener.h"

namespace arena {

class AColliderSizeData;
class ArenaEntity;

/// Gives the object a solid collider of this size.
engine::Collider* AddVolume(engine::SceneObject& object, const AColliderSizeData& size);

/// Owns the trigger by which an entity touches and is touched, and reports its contacts. An entity has only one.
class ColliderDetector : public engine::Component, public engine::CollisionListener {
public:
    using OnCollision = engine::Event<const engine::Contact&, ColliderDetector&>;
    using OnTrigger = engine::Event<engine::Collider&, ColliderDetector&>;

    engine::Ref<engine::SceneObject> actor; // carries the entity
    REFLECT(ColliderDetector, actor)

    OnCollision onCollisionEnter;
    OnCollision onCollisionStay; // no kind of detector raises it
    OnCollision onCollisionExit;
    OnTrigger onTriggerEnter;
    OnTrigger onTriggerStay; // only of a `ColliderDetectorWithStay`
    OnTrigger onTriggerExit;

    /// Replaces the trigger by one of this size.
    virtual void CreateCollider(const AColliderSizeData& size);
    engine::Collider* GetCollider() const { return createdCollider.Get(); }
    engine::SceneObject* GetActor() const { return actor.Get(); }

    /// Whose collider this is; null for one without a detector, or whose actor is no `T`.
    template <class T = ArenaEntity>
    static T* EntityOf(const engine::Collider& collider) {
        const auto* detector = collider.GetComponent<ColliderDetector>();
        return detector && detector->actor ? detector->actor->GetComponent<T>() : nullptr;
    }

    void OnCollisionEnter(const engine::Contact& contact) override { onCollisionEnter.Post(contact, *this); }
    void OnCollisionExit(const engine::Contact& contact) override { onCollisionExit.Post(contact, *this); }
    void OnTriggerEnter(engine::Collider& other) override { onTriggerEnter.Post(other, *this); }
    void OnTriggerExit(engine::Collider& other) override { onTriggerExit.Post(other, *this); }

protected:
    engine::Ref<engine::Collider> createdCollider;
};

/// Also reports, in every physics step, what stays inside: for trails, fields, lasers and healing points.
class ColliderDetectorWithStay : public ColliderDetector {
public:
    REFLECT_DERIVED(ColliderDetectorWithStay, ColliderDetector)

    void OnTriggerStay(engine::Collider& other) override { onTriggerStay.Post(other, *this); }
};

} // namespace arena
