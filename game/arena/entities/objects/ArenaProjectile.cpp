/*
 * Runs a projectile from launch to removal. LoadProjectileData has to come before Launch, which
 * builds the graphic from the record, sets lifetime and speed, and only then activates it. From
 * there Refresh counts the time down to SetRemoved, while trigger contacts with entities are
 * passed on as hit events. A client receives the record's id and the source, looks the record up
 * and builds graphic and collider from it. Bullets add flight and onDie; traps replace ageing with
 * visibility in bushes.
 */
#include "game/arena/entities/objects/ArenaProjectile.h"

#include "engine/core/Log.h"
#include "engine/physics/PhysicsBody.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/ResourceLoader.h"
#include "game/arena/session/core/GameController.h"

#include <utility>

using engine::Task;

namespace arena {

// Launch

void ArenaProjectile::LoadProjectileData(const ScriptableBaseProjectileData& data) {
    projectileData = &data;
    SetName(data.projectileName);
    SetObjectTag(data.tag);
    LoadAdditionalData(data.additionalData);
    ApplyColliderData(data.colliderSize.Get());
}

// The base places the entity first, because the body takes its flight from where the object is at
// that moment.
void ArenaProjectile::Initialize(const glm::vec3& position, const glm::quat& rotation) {
    ArenaEntity::Initialize(position, rotation);
    if (auto* body = GetComponent<engine::PhysicsBody>()) body->FlyFromHere();
    InitializeGraphic();
}

// The source is stored on whichever side calls this, but only the server passes it on to the
// observers. Clients that join later get it with the sync data.
void ArenaProjectile::SetSource(ArenaEntity* entity) {
    source = entity;
    if (IsServer()) ClientRpcSetSource(source);
}

void ArenaProjectile::Launch(LaunchOptions options) {
    Initialize(glm::vec3(Position()), glm::quat(Rotation()));
    SetCurrentLifeTime(options.lifeTime);
    SetCurrentSpeed(options.speed);
    AGameController::Instance()->AddEntityToManager(*this);
    SetActivated(true);
}

// Flight

void ArenaProjectile::Refresh(float delta) {
    // The time runs only while the projectile is activated. This kind needs a positive lifetime at
    // launch, since without one the first refresh flags it for removal.
    if (isActivated && !Age(delta)) SetRemoved();
}

bool ArenaProjectile::Age(float delta) {
    currentLifeTime = CountDown(currentLifeTime, delta);
    return currentLifeTime > 0;
}

void ArenaProjectile::FlyAhead() {
    // A speed of 5000 becomes 5 units a second.
    MoveDirection(FaceDirection(), static_cast<float>(currentSpeed) / 1000, {.playMoveAnimation = true});
}

void ArenaProjectile::RaiseDie() {
    // The flag is set before the event is posted, so a listener that removes the projectile again
    // can't raise onDie a second time.
    if (!std::exchange(hasDied, true)) onDie.Post(*this);
}

void ArenaProjectile::OnDetectTriggerEnter(engine::Collider& other, ColliderDetector&) {
    ReportHit(onHit, other);
}

void ArenaProjectile::OnDetectTriggerStay(engine::Collider& other, ColliderDetector&) {
    ReportHit(onHitStay, other);
}

void ArenaProjectile::OnDetectTriggerExit(engine::Collider& other, ColliderDetector&) {
    // Unlike the other two contacts, an exit is reported even after the projectile was flagged for
    // removal, so a listener that counts who is inside still hears of those who leave.
    if (ArenaEntity* entity = ColliderDetector::EntityOf(other)) onHitExit.Post(*entity, *this);
}

void ArenaProjectile::ReportHit(const HitEvent& event, const engine::Collider& other) {
    // A flagged projectile exists until it is removed, and can touch more entities in between.
    // This keeps those contacts from counting as hits.
    if (shouldRemoved || isRemoved) return;
    if (ArenaEntity* entity = ColliderDetector::EntityOf(other)) event.Post(*entity, *this);
}

// Clients

void ArenaProjectile::InitializeGraphic() {
    engine::Start(LoadGraphic(projectileData->modelCode, projectileData->animatorCode, 1,
                              projectileData->graphicPositionOffset, projectileData->graphicRotationOffset));
}

Task<> ArenaProjectile::DoLoadGraphic(std::string modelPath, std::string animatorPath, int skinId,
                                      glm::vec3 graphicPositionOffset, glm::quat graphicRotationOffset) {
    // The launch and the record both ask for the model. A second copy would start its trail anew in mid-flight.
    if (std::exchange(requestedModel, modelPath) == modelPath) co_return;
    co_await ArenaEntity::DoLoadGraphic(modelPath, animatorPath, skinId, graphicPositionOffset, graphicRotationOffset);
}

Task<engine::Ref<engine::SceneObject>> ArenaProjectile::GetGraphicObject(std::string modelPath, int) {
    return ResourceLoader::LoadProjectileModel(std::move(modelPath));
}

void ArenaProjectile::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncProjectileData(connection, CreateProjectileSyncData());
}

ProjectileSyncData ArenaProjectile::CreateProjectileSyncData() const {
    // Without a record the id is sent empty, but the entity's own data and the source still go
    // out.
    return {CreateEntitySyncData(), projectileData ? projectileData->ID() : "", source};
}

void ArenaProjectile::ReceiveProjectileData(std::optional<ProjectileSyncData> data) {
    if (!data) return;
    ApplySyncEntityData(*data);
    ApplySyncProjectileData(*data);
}

// The source is taken over even if the id leads to no record; graphic and collider then stay as
// they are. The record must be stored before InitializeGraphic, which reads it.
void ArenaProjectile::ApplySyncProjectileData(const ProjectileSyncData& data) {
    projectileData = AContentProvider::Instance()->GetProjectileData(data.projectileDataId);
    source = data.source;
    if (!projectileData) return;
    InitializeGraphic();
    ApplyColliderData(projectileData->colliderSize.Get());
}

// Bullets

void BaseWeaponBullet::Refresh(float delta) {
    // Ageing comes first, and the step is taken only if the projectile is still activated after
    // it.
    ArenaProjectile::Refresh(delta);
    if (isActivated) FlyAhead();
}

// Listeners of onDie run before the base removes the bullet. Both ways to end, time running out
// and removal by the ability, pass through here, and a repeated call posts nothing more.
void BaseWeaponBullet::SetRemoved() {
    RaiseDie();
    ArenaProjectile::SetRemoved();
}

// Traps

void ArthurTrap::SetBushVision(float range) {
    sightRange = range;
    if (BushVision()) BushVision()->SetUpBushVision(range);
}

void ArthurTrap::ServerSyncData(engine::ConnectionId connection) {
    ArenaProjectile::ServerSyncData(connection);
    TargetRpcSyncSightRange(connection, sightRange);
}

void ArthurTrap::ShowBushGraphic(bool canSeeThrough) {
    engine::Log::Debug("TRAP SHOW BUSH {}", canSeeThrough);
    ShowModel(canSeeThrough);
}

void ArthurTrap::HideBushGraphic() {
    engine::Log::Debug("TRAP HIDE BUSH");
    ShowModel(true);
}

// The bush may have hidden the trap before its model arrived, so the remembered state is applied
// to the new model.
void ArthurTrap::InitGraphic(engine::SceneObject& newModel) {
    ArenaProjectile::InitGraphic(newModel);
    ShowModel(isModelShown);
}

void ArthurTrap::ShowModel(bool isShown) {
    isModelShown = isShown;
    if (model) model->SetActive(isShown);
}

} // namespace arena
