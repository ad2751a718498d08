#include "game/combat/core/equipment/EquipmentGraphic.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/rows/EquipmentGraphicData.h"
#include "game/presentation/loading/GraphicLoader.h"

namespace game {

void DefaultWeaponSetupScript::AttachGraphic(AttackableUnit& holder, EquipmentGraphic& graphic) {
    const EquipmentGraphicData& row = *graphic.GraphicData;
    graphic.GetObject().SetParent(&holder.GetWeaponHolder(row.AttachBoneName), false);
    engine::Transform& place = graphic.GetTransform();
    place.SetLocalPosition({row.PositionOffsetX, row.PositionOffsetY, row.PositionOffsetZ});
    place.SetLocalRotation(
        engine::Rotation::FromEuler({row.RotationOffsetX, row.RotationOffsetY, row.RotationOffsetZ}));
}

void DefaultWeaponSetupScript::DetachGraphic(AttackableUnit&, EquipmentGraphic& graphic) {
    graphic.GetObject().SetParent(nullptr);
}

engine::Task<> EquipmentGraphic::LoadData(const EquipmentGraphicData* row) {
    GraphicData = row;
    LoadScript(row->SetupScript);
    auto model = co_await GraphicLoader::Instance().LoadEquipmentModelAsync(row->GetModelName());
    SetModel(model.Get());
}

engine::Task<> EquipmentGraphic::LoadData(const EquipmentGraphicData* row, EquipmentSize size, EquipmentRarity rarity) {
    co_await LoadData(row);
    engine::Log::Info("model for equipment <{}> - <{}> loaded", row->ID, row->GraphicID);
    auto glow =
        co_await GraphicLoader::Instance().LoadVfxAsync(EquipmentDataHelper::GetEquipmentRarityVfx(size, rarity));
    SetVfx(glow.Get());
}

void EquipmentGraphic::AssignOnHolder(AttackableUnit& holder) {
    Holder = &holder;
    SetupScript->AttachGraphic(holder, *this);
}

void EquipmentGraphic::UnAssignOnHolder(AttackableUnit& holder) {
    Holder = nullptr;
    SetupScript->DetachGraphic(holder, *this);
}

void EquipmentGraphic::LoadScript(std::string_view) {
    SetupScript = std::make_unique<DefaultWeaponSetupScript>();
}

void EquipmentGraphic::SetVfx(const engine::SceneObject* effect) {
    if (!effect || !CurrentModel()) return;
    engine::SceneObject* bone = FindBone("RarityHolder");
    engine::Transform& place = engine::Instantiate(*effect, bone ? bone : CurrentModel()).GetTransform();
    place.SetLocalPosition(glm::vec3(0));
    place.SetLocalRotation(glm::identity<glm::quat>());
}

} // namespace game
