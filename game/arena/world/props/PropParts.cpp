/*
 * Fits the general animator, collider and transform parts to props: models may go without a
 * controller, a second collider does the blocking, and a client asks once for the place.
 */
#include "game/arena/world/props/PropParts.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"

namespace arena {

void LevelPropAnimator::SetAnimator(engine::Animator* newAnimator, engine::Ref<engine::AnimatorController> controller) {
    // Takes away a controller that the model may have brought along.
    if (newAnimator && !controller) newAnimator->SetController(nullptr);
    ProjectileAnimator::SetAnimator(newAnimator, std::move(controller));
}

void PropColliderController::SetColliderSize(const AColliderSizeData* size) {
    if (!size) return engine::Log::Warning("Collider size is null");
    if (colliderDetector) colliderDetector->CreateCollider(*size);
}

void LevelPropColliderController::SetColliderSize(const AColliderSizeData* size) {
    PropColliderController::SetColliderSize(size);
    // The base has already warned about a null size; an earlier collider then stays as it is.
    if (size) CloneCollider(*size);
}

void LevelPropColliderController::CloneCollider(const AColliderSizeData& size) {
    if (propCollider) propCollider->SetEnabled(false); // it would block until the frame ends
    engine::Destroy(propCollider);
    // The new collider takes the old one's place, so a new size doesn't leave two. Without a
    // volume the prop has none.
    propCollider = Volume() ? AddVolume(GetObject(), size) : nullptr;
}

void HardPropColliderDetector::OnCreated() {
    if (!actor) actor = &GetObject();
    // A collider that was set in the scene is kept.
    if (!createdCollider) createdCollider = GetComponent<engine::Collider>();
}

void LevelPropTransformSync::AnswerSyncData(engine::ConnectionId connection) {
    // Read when the request arrives, so the client gets the present place and not the one at
    // creation.
    TargetRpcSyncData(connection, LevelPropTransformSyncData{GetTransform().Position(), GetTransform().Rotation()});
}

void LevelPropTransformSync::ApplySyncData(std::optional<LevelPropTransformSyncData> data) {
    if (!data) return;
    GetTransform().SetPosition(data->position);
    GetTransform().SetRotation(data->rotation);
}

} // namespace arena
