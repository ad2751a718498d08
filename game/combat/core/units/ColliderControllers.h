#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/CharacterMover.h"

#include <vector>

namespace game {

/// The one place where an object's colliders are resized and switched. This base has none.
class BaseColliderController : public engine::Component {
public:
    REFLECT(BaseColliderController)

    virtual void SetColliderRadius(float radius) {}
    virtual void SetAllColliderActive(bool isActive) {}
};

/// For heroes: only the mover's capsule.
class CCColliderController : public BaseColliderController {
public:
    REFLECT(CCColliderController, characterController)

    void SetColliderRadius(float radius) override;
    void SetAllColliderActive(bool isActive) override;

private:
    engine::Ref<engine::CharacterMover> characterController;
};

/// For monsters: the mover, the body's capsule and every collider below, as they were when it was created.
class AIColliderController : public CCColliderController {
public:
    REFLECT_DERIVED(AIColliderController, CCColliderController, characterCollider, navMeshAgent)

    void OnCreated() override;
    void SetColliderRadius(float radius) override;
    void SetAllColliderActive(bool isActive) override;

private:
    engine::Ref<engine::CapsuleCollider> characterCollider;
    engine::Ref<engine::NavigationAgent> navMeshAgent;
    std::vector<engine::Ref<engine::Collider>> allCollider;
};

/// Resizes the sphere on its own object.
class ProjectileColliderController : public BaseColliderController {
public:
    REFLECT(ProjectileColliderController)

    void SetColliderRadius(float radius) override;
};

} // namespace game
