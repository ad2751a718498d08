/*
 * Sets up a prop from its record on the server and rebuilds it on clients. The server's path is
 * InitializeProp, which stores the skin, loads the record and then starts the graphic. A client
 * that still lacks the record asks for it, and the answer names the record by id and adds skin and
 * team. Both paths end in the same graphic and collider steps, which read the record and so need
 * it to be set first.
 */
#include "game/arena/world/props/BaseDynamicProp.h"

#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/ResourceLoader.h"
#include "game/arena/world/props/PropParts.h"

namespace arena {

void BaseDynamicProp::InitializeProp(const ScriptableBaseMapPropData& data, int skinId) {
    // Must come before InitializeGraphic, which builds the model's label from it.
    selectedSkinId = skinId;
    LoadPropData(data);
    InitializeGraphic();
}

void BaseDynamicProp::LoadPropData(const ScriptableBaseMapPropData& data) {
    // Set before ApplyColliderData below, which skips the walkable step while there is no record.
    propData = &data;
    walkable = data.walkable;
    preventBulletGoThrough = data.preventBulletGoThrough;
    SetObjectTag(data.tag);
    SetObjectLayer(data.objectLayer.LayerIndex());
    ApplyColliderData(data.colliderSize.Get());
    LoadAdditionalData(data.additionalData);
}

// The size goes to the base first, so that the trigger flag is put on the collider that results
// from it. A walkable prop's own collider becomes a trigger and no longer blocks. The flag is read
// from the record and not from the member, because clients receive the record but never fill the
// member.
void BaseDynamicProp::ApplyColliderData(const AColliderSizeData* size) {
    ArenaEntity::ApplyColliderData(size);
    const auto* controller = dynamic_cast<LevelPropColliderController*>(EntityCollider());
    if (propData && controller && controller->PropCollider())
        controller->PropCollider()->SetTrigger(propData->walkable);
}

void BaseDynamicProp::SetTeam(ArenaTeam value) {
    ClientRpcSetTeam.Everywhere(value);
}

void BaseDynamicProp::InitializeGraphic() {
    engine::Start(LoadGraphic(propData->modelCode, propData->animatorCode, selectedSkinId,
                              propData->graphicPositionOffset, propData->graphicRotationOffset));
}

engine::Task<engine::Ref<engine::SceneObject>> BaseDynamicProp::GetGraphicObject(std::string modelPath, int skinId) {
    return ResourceLoader::LoadLevelPropModel(ResourceLoader::SkinLabel(modelPath, skinId));
}

// Late joiners

void BaseDynamicProp::CheckAndRequestSyncData() {
    if (!propData) ArenaEntity::CheckAndRequestSyncData();
}

void BaseDynamicProp::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncPropData(connection, CreatePropSyncData());
}

BaseDynamicPropSyncData BaseDynamicProp::CreatePropSyncData() const {
    return {CreateEntitySyncData(), propData ? propData->ID() : "", selectedSkinId, team};
}

void BaseDynamicProp::ReceivePropData(std::optional<BaseDynamicPropSyncData> data) {
    if (data) ApplySyncPropData(*data);
}

void BaseDynamicProp::ApplySyncPropData(const BaseDynamicPropSyncData& data) {
    ApplySyncEntityData(data);
    propData = AContentProvider::Instance()->GetMapPropData(data.propDataId);
    selectedSkinId = data.skinId;
    SetTeam(data.team);
    // Without a record there is nothing to build from, but skin and team have been taken over by
    // now.
    if (!propData) return;
    InitializeGraphic();
    ApplyColliderData(propData->colliderSize.Get());
}

} // namespace arena
