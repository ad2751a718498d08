/*
 * Gives an entity its behaviour by forwarding to components found on its own object, and lets each
 * call pass without effect when the component is absent. OnCreated fills the cached pointers, so
 * it has to run before any of the other methods can reach a component. A starting client asks the
 * server for a record of the entity's state, and the answer is applied mostly through the same
 * setters that the server uses. Contact events are hooked up when the server side starts and
 * unhooked when it stops.
 */
#include "game/arena/entities/ArenaEntity.h"

#include "engine/network/Network.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/body/EntityTransform.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/components/CharacterVfxVisualizer.h"
#include "game/arena/entities/components/EntityAnimator.h"

namespace arena {

void ArenaEntity::OnCreated() {
    entityTransform = GetComponent<AEntityTransform>();
    entityCollider = GetComponent<AEntityCollider>();
    entityAnimator = GetComponent<AEntityAnimator>();
    vfxVisualizer = GetComponent<CharacterVfxVisualizer>();
    bushVisionHandler = GetComponent<BushVisionHandler>();
}

void ArenaEntity::OnClientStopped() {
    engine::Destroy(model);
}

// Identity

void ArenaEntity::SetName(std::string newName) {
    // The name is needed twice, so it is copied here first and moved only in the last use.
    // Swapping the two lines would store a moved-from string.
    name = newName;
    GetObject().SetName(std::move(newName));
}

void ArenaEntity::DoSetLayer(int layer) {
    GetObject().SetLayer(layer);
}

// An entity that was never spawned has nothing to despawn and is merely flagged. The flag is what
// holders of a reference test, as a hero does with its facing target.
void ArenaEntity::Remove() {
    if (IsSpawned()) engine::network->Despawn(*this);
    isRemoved = true;
}

// Late joiners

void ArenaEntity::CheckAndRequestSyncData() {
    ServerRpcRequestSync(LocalConnection());
}

// Runs on the server for the connection that asked. It is virtual, so a class with a larger record
// answers the same request in its own way.
void ArenaEntity::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncEntityData(connection, CreateEntitySyncData());
}

BaseArenaEntitySyncData ArenaEntity::CreateEntitySyncData() const {
    return {.id = id, .tag = tag, .isActivated = isActivated, .name = name};
}

// An empty record changes nothing.
void ArenaEntity::ReceiveSyncData(std::optional<BaseArenaEntitySyncData> data) {
    if (data) ApplySyncEntityData(*data);
}

void ArenaEntity::ApplySyncEntityData(const BaseArenaEntitySyncData& data) {
    id = data.id;
    SetObjectTag(data.tag);
    SetActivated(data.isActivated);
    SetName(data.name);
    // Last, so that the vision handler works with the id, tag and activation just received.
    if (bushVisionHandler) bushVisionHandler->SyncVision();
}

// Place and movement

void ArenaEntity::Initialize(const glm::vec3& position, const glm::quat& rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

void ArenaEntity::SetPosition(const glm::vec3& position) {
    if (entityTransform) entityTransform->SetPosition(position);
}

void ArenaEntity::SetRotation(const glm::quat& rotation) {
    if (entityTransform) entityTransform->SetRotation(rotation);
}

// CanMove is false in this class, so without an override only forced moves get through. The
// animation doesn't depend on the transform: it plays even for an entity that has none.
void ArenaEntity::MoveDirection(const glm::vec3& direction, float speed, MoveOptions options) {
    if (!options.force && !CanMove()) return;
    if (entityTransform) entityTransform->MoveDirection(direction, speed);
    if (options.playMoveAnimation) PlayMoveAnimation(direction, options.moveAnimationSpeed);
}

void ArenaEntity::MoveToPosition(const glm::vec3& position, float speed, MoveOptions options) {
    if (!options.force && !CanMove()) return;
    if (entityTransform) entityTransform->MoveToPosition(position, speed);
    // A target point gives no walking direction, so the current facing stands in for it.
    if (options.playMoveAnimation) PlayMoveAnimation(FaceDirection(), options.moveAnimationSpeed);
}

void ArenaEntity::RotateTo(const glm::quat& rotation, float speed, bool force) {
    if (entityTransform && (force || CanRotate())) entityTransform->RotateTo(rotation, speed);
}

void ArenaEntity::PlayMoveAnimation(const glm::vec3& direction, float moveAnimationSpeed) {
    SetBoolAnimator(CharacterAnimationConst::RUN_ANIMATION_NAME, true);
    SetFloatAnimator(CharacterAnimationConst::RUN_ANIMATION_SPEED_NAME, moveAnimationSpeed);
}

// Clears both run direction values along with the flag, so the next run doesn't start with the
// blend of the last one.
void ArenaEntity::StopMovement() {
    SetBoolAnimator(CharacterAnimationConst::RUN_ANIMATION_NAME, false);
    SetFloatAnimator(CharacterAnimationConst::RUN_DIRECTION_X, 0);
    SetFloatAnimator(CharacterAnimationConst::RUN_DIRECTION_Y, 0);
}

// Animation

void ArenaEntity::TriggerAnimator(const std::string& trigger) {
    if (entityAnimator) entityAnimator->TriggerAnimator(trigger);
}

void ArenaEntity::ResetTriggerAnimator(const std::string& trigger) {
    if (entityAnimator) entityAnimator->ResetTriggerAnimator(trigger);
}

void ArenaEntity::SetBoolAnimator(const std::string& flag, bool value) {
    if (entityAnimator) entityAnimator->SetBoolAnimator(flag, value);
}

void ArenaEntity::SetFloatAnimator(const std::string& number, float value) {
    if (entityAnimator) entityAnimator->SetFloatAnimator(number, value);
}

void ArenaEntity::SetIntAnimator(const std::string& number, int value) {
    if (entityAnimator) entityAnimator->SetIntAnimator(number, value);
}

// Contacts

ColliderDetector* ArenaEntity::Detector() const {
    return entityCollider ? entityCollider->colliderDetector.Get() : nullptr;
}

void ArenaEntity::ApplyColliderData(const AColliderSizeData* size) {
    if (entityCollider) entityCollider->SetColliderSize(size);
}

// The handlers are virtual, so a subclass gets contacts by overriding them, without registering
// again.
void ArenaEntity::RegisterListeners() {
    ColliderDetector* detector = Detector();
    if (!detector) return;
    detector->onCollisionEnter.Add(this, &ArenaEntity::OnDetectCollisionEnter);
    detector->onCollisionExit.Add(this, &ArenaEntity::OnDetectCollisionExit);
    detector->onCollisionStay.Add(this, &ArenaEntity::OnDetectCollisionStay);
    detector->onTriggerEnter.Add(this, &ArenaEntity::OnDetectTriggerEnter);
    detector->onTriggerExit.Add(this, &ArenaEntity::OnDetectTriggerExit);
    detector->onTriggerStay.Add(this, &ArenaEntity::OnDetectTriggerStay);
}

void ArenaEntity::RemoveListeners() {
    ColliderDetector* detector = Detector();
    if (!detector) return;
    // Two loops, because collision events carry a Contact and trigger events a Collider: their
    // types differ and can't share one list.
    for (auto* event : {&detector->onCollisionEnter, &detector->onCollisionExit, &detector->onCollisionStay})
        event->RemoveAllOf(this);
    for (auto* event : {&detector->onTriggerEnter, &detector->onTriggerExit, &detector->onTriggerStay})
        event->RemoveAllOf(this);
}

} // namespace arena
