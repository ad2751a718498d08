/*
 * Shows a piece of equipment on its actor. The base keeps the wanted visibility and alpha apart
 * from the model, so both can be set before one exists, and SetModel applies them once it does.
 * The weapon reads its bone from the record, loads and copies the model, then hangs the copy on
 * the actor. LoadData must come before AttachToActor, which takes the model's label from the
 * record.
 */
#include "game/arena/entities/objects/ArenaEquipment.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/ArenaObjectModel.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/ResourceLoader.h"

#include <algorithm>

namespace arena {

void ArenaEquipment::LoadData(const ScriptableBaseEquipmentData& data) {
    equipmentData = &data;
    LoadAdditionalData(data.additionalDatas);
}

void ArenaEquipment::ShowModel(bool show) {
    isModelShown = show;
    ApplyLook();
}

void ArenaEquipment::SetRenderAlpha(float value) {
    alpha = value;
    ApplyLook();
}

// Both conditions must hold for the model to be active: after ShowModel(false), an alpha of 0.5 is
// set but the model stays hidden. An alpha of 0 only deactivates it.
void ArenaEquipment::ApplyLook() {
    if (!model) return;
    if (alpha > 0) objectModel->SetRenderAlpha(alpha);
    model->SetActive(isModelShown && alpha > 0);
}

void ArenaEquipment::SetModel(engine::SceneObject& newModel) {
    // The old model goes before the reference is overwritten, since nothing here would lead to it
    // afterwards.
    engine::Destroy(model);
    model = &newModel;
    objectModel = &newModel.GetOrAddComponent<ArenaObjectModel>();
    ApplyLook();
}

void ArenaEquipment::OnDestroyed() {
    engine::Destroy(model); // it has left this object for the hero's hand
}

void WeaponEquipment::LoadAdditionalData(std::span<const KeyValuePairData> additionalDatas) {
    auto pair = std::ranges::find(additionalDatas, ATTACH_BONE_KEY, &KeyValuePairData::key);
    if (pair != additionalDatas.end()) boneToAttach = pair->value;
}

void WeaponEquipment::AttachToActor(ArenaEntity& graphic) {
    engine::Start(Attach(&graphic, attaching.Restart()));
}

engine::Task<> WeaponEquipment::Attach(engine::Ref<ArenaEntity> graphic, engine::CancelToken token) {
    const engine::Task<ResourceLoader::Model> loading =
        ResourceLoader::LoadEquipmentModel(EquipmentData()->graphicCode);
    const ResourceLoader::Model original = co_await loading.Within(token);
    if (!original) co_return;
    const engine::Ref<engine::SceneObject> copy = &engine::Instantiate(*original, GraphicHolder());
    SetModel(*copy);

    co_await engine::EndOfFrame(token); // the hero's model has been placed by then
    // The actor may have been destroyed during either wait, so it is tested only now.
    if (!graphic) co_return;
    engine::SceneObject* bone = graphic->FindModelBone(boneToAttach);
    // The bone comes first, then the actor's model, and its graphic holder if it has no model
    // either. The local position and rotation are then cleared, so the weapon sits exactly at its
    // new parent.
    copy->SetParent(bone ? bone : graphic->Model() ? graphic->Model() : graphic->GraphicHolder(), false);
    copy->GetTransform().SetLocalPosition(glm::vec3(0));
    copy->GetTransform().SetLocalRotation(glm::quat(1, 0, 0, 0));
}

void WeaponEquipment::ShowBushGraphic(bool canSeeThrough) {
    constexpr float seenThroughAlpha = 0.5f;
    SetRenderAlpha(canSeeThrough ? seenThroughAlpha : 0);
}

void WeaponEquipment::HideBushGraphic() {
    SetRenderAlpha(1);
}

} // namespace arena
