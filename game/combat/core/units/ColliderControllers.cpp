#include "game/combat/core/units/ColliderControllers.h"

#include "engine/core/SceneObject.h"
#include "game/combat/core/units/CollisionDetector.h"

namespace game {

void CCColliderController::SetColliderRadius(float radius) {
    characterController->SetRadius(radius);
}

void CCColliderController::SetAllColliderActive(bool isActive) {
    characterController->SetEnabled(isActive);
}

void AIColliderController::OnCreated() {
    auto colliders = GetAllInChildren<engine::Collider>(true);
    allCollider.assign(colliders.begin(), colliders.end());
}

void AIColliderController::SetColliderRadius(float radius) {
    CCColliderController::SetColliderRadius(radius);
    characterCollider->SetRadius(radius);
    navMeshAgent->radius = radius;
    // A big monster is hit wherever it stands in the way.
    for (const auto& collider : allCollider) {
        auto* capsule = dynamic_cast<engine::CapsuleCollider*>(collider.Get());
        if (capsule && capsule->GetComponent<CollisionDetector>()) capsule->SetRadius(radius);
    }
}

void AIColliderController::SetAllColliderActive(bool isActive) {
    CCColliderController::SetAllColliderActive(isActive);
    characterCollider->SetEnabled(isActive);
    for (const auto& collider : allCollider) {
        if (collider) collider->SetEnabled(isActive);
    }
}

void ProjectileColliderController::SetColliderRadius(float radius) {
    if (auto* sphere = GetComponent<engine::SphereCollider>()) sphere->SetRadius(radius);
}

} // namespace game
