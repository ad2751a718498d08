/*
 * Carries a power-up from its record to the touch that collects it. On the server the record is
 * loaded first and the graphic second, because labels and offsets are read from the record. A
 * touch is handed to the visitor's collector, which decides the rest. A client without a record
 * asks for it, receives only its id, finds the record in its own content and builds model and
 * collider from that.
 */
#include "game/arena/world/powerups/PowerUpEntity.h"

#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/arena/world/powerups/PowerUpCollector.h"
#include "game/arena/world/powerups/PowerUpCreator.h"

namespace arena {

void ScriptablePowerUpEntityData::Check(RecordCheck& check) const {
    check.OptionalAnimator(animatorCode);
    check.Template<PowerUpEntity>(PowerUpCreator::kind, entityLogicController);
    check.Label(LabelList::LevelPropModels, modelCode);
    check.Require(colliderSize.Get(), "without a collider it can't be collected");
}

void PowerUpEntity::InitializePowerUpEntity(const ScriptablePowerUpEntityData& data) {
    LoadPowerUpData(data);
    InitializeGraphic();
}

void PowerUpEntity::LoadPowerUpData(const ScriptablePowerUpEntityData& data) {
    powerUpData = &data;
    SetName("Power Up");
    ApplyColliderData(data.colliderSize.Get());
}

void PowerUpEntity::InitializeGraphic() {
    engine::Start(LoadGraphic(powerUpData->modelCode, powerUpData->animatorCode, 0, powerUpData->graphicPositionOffset,
                              powerUpData->graphicRotationOffset));
}

engine::Task<engine::Ref<engine::SceneObject>> PowerUpEntity::GetGraphicObject(std::string modelPath, int) {
    return ResourceLoader::LoadLevelPropModel(std::move(modelPath));
}

void PowerUpEntity::OnDetectTriggerEnter(engine::Collider& other, ColliderDetector&) {
    // More than one collider can touch it before it is gone, so touches after the first successful
    // pick-up or after removal must do nothing.
    if (isRemoved || isCollected) return;
    if (auto* collector = ColliderDetector::EntityOf<PowerUpCollector>(other)) collector->CollectPowerUp(*this);
}

// Late joiners

void PowerUpEntity::CheckAndRequestSyncData() {
    if (!powerUpData) ArenaEntity::CheckAndRequestSyncData();
}

void PowerUpEntity::ServerSyncData(engine::ConnectionId connection) {
    // A late joiner gets no answer for a collected power-up, and so builds no model for it.
    if (isCollected || !powerUpData) return;
    TargetRpcSyncPowerUpData(connection, PowerUpEntitySyncData{CreateEntitySyncData(), powerUpData->ID()});
}

void PowerUpEntity::ReceivePowerUpData(std::optional<PowerUpEntitySyncData> data) {
    if (!data) return;
    ApplySyncEntityData(*data);
    powerUpData = AContentProvider::Instance()->GetPowerUpEntityData(data->powerUpDataId);
    // With no record under that id the entity keeps its base data but gets neither model nor
    // collider.
    if (!powerUpData) return;
    InitializeGraphic();
    ApplyColliderData(powerUpData->colliderSize.Get());
}

} // namespace arena
