#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "engine/physics/CollisionListener.h"

namespace game {

class CollisionDetector;
class InGameObject;

/// Base of everything that wants to know what touches it. Each hook gets the detector of the other side.
class CollisionDetectorCallback : public engine::Component {
public:
    REFLECT(CollisionDetectorCallback)

    /// None for what is no object of the battle.
    virtual InGameObject* GetGameObject() { return nullptr; }

    virtual void CollisionEnterWith(CollisionDetector& other, const engine::Contact& contact) {}
    virtual void CollisionStayWith(CollisionDetector& other, const engine::Contact& contact) {}
    /// Detectors don't report the end of a solid contact; this is for those who pass one on themselves.
    virtual void CollisionExitWith(CollisionDetector& other, const engine::Contact& contact) {}
    virtual void TriggerEnterWith(CollisionDetector& other) {}
    virtual void TriggerExitWith(CollisionDetector& other) {}
    virtual void TriggerStayWith(CollisionDetector& other) {}
};

/// Sits beside a collider and tells its actor of contacts with colliders that have a detector too.
class CollisionDetector : public engine::Component, public engine::CollisionListener {
public:
    engine::Ref<CollisionDetectorCallback> actor;
    REFLECT(CollisionDetector, actor)

    CollisionDetectorCallback* ColliderCallback() const { return actor.Get(); }
    /// The object of the battle that this detector belongs to, if any.
    InGameObject* GetGameObject() const { return actor ? actor->GetGameObject() : nullptr; }

    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerStay(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;
    void OnCollisionEnter(const engine::Contact& contact) override;
    void OnCollisionStay(const engine::Contact& contact) override;

private:
    /// None when the other side has no detector, or nobody is there to be told.
    CollisionDetector* DetectorOf(const engine::Collider& other) const;
};

} // namespace game
