/*
 * Applies size and state to the physical shape of an entity. Calls go to the detector's trigger,
 * and for a hero also to the solid capsule he walks with, so that both keep the same size.
 */
#include "game/arena/entities/body/EntityCollider.h"

#include "game/arena/entities/content/ColliderSize.h"

#include <stdexcept>

namespace arena {

float AEntityCollider::GetBoundaryRadius() const {
    if (!Volume()) return 0;
    const engine::BoundingBox bounds = Volume()->Placed().Bounds();
    // A box of 2 by 2 by 1 has a diagonal of 3, which gives a radius of 1.5.
    return glm::distance(bounds.low, bounds.high) / 2;
}

void AEntityCollider::SetColliderActive(bool isActive) {
    if (engine::Collider* volume = Volume()) volume->SetEnabled(isActive);
}

void AEntityCollider::SetColliderIsTrigger(bool isTrigger) {
    if (engine::Collider* volume = Volume()) volume->SetTrigger(isTrigger);
}

void HeroColliderController::SetColliderSize(const AColliderSizeData* size) {
    if (!size) throw std::invalid_argument("Collider size is null");
    const auto* capsule = dynamic_cast<const HeroColliderSize*>(size);
    // Both checks come before the first change, so a refused size leaves trigger and capsule as
    // they were.
    if (!capsule) throw std::invalid_argument("collider size for hero must be IHeroColliderSize");

    if (colliderDetector) colliderDetector->CreateCollider(*capsule);
    characterController->SetCenter(capsule->center);
    characterController->SetRadius(capsule->radius);
    characterController->SetHeight(capsule->height);
}

void HeroColliderController::SetColliderActive(bool isActive) {
    AEntityCollider::SetColliderActive(isActive);
    // Unlike the detector, the controller is not optional: it must be assigned before this is
    // called.
    characterController->SetEnabled(isActive);
}

void ArenaProjectileColliderController::SetColliderSize(const AColliderSizeData* size) {
    // Without a size the present trigger stays.
    if (size && colliderDetector) colliderDetector->CreateCollider(*size);
}

} // namespace arena
