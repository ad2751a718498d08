#include "game/combat/core/units/CharacterFusion.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "engine/models/Figure.h"
#include "engine/ui/UiInput.h"

namespace game {
namespace {

void ReplaceMesh(engine::Ref<engine::SceneObject>& shown, const engine::SceneObject* mesh,
                 engine::SceneObject& holder) {
    engine::Destroy(shown);
    shown = mesh ? &engine::Instantiate(*mesh, &holder) : nullptr;
}

} // namespace

void CharacterFusionPart::SetFusionPartData(const CharacterFusionPartData& data) {
    const bool isSkinned = dynamic_cast<engine::FigurePart*>(partRenderer.Get()) != nullptr;
    if (isSkinned) ReplaceMesh(shownMesh, data.Part.Get(), partRenderer->GetObject());

    SetSkinColors(data.SkinColor1, data.SkinColor2);
    engine::Material& material = partRenderer->OwnMaterial();
    material.Set("_Scute", data.Scute);
    material.Set("_Eyeglobal", data.EyeWhiteColor);
    material.Set("_Teeth", data.TeethColor);
    material.Set("_Eye", data.EyeBlackColor);
    material.Set("Toon_Ramp_Smoothness", data.ToonRampSmoothness);
    material.Set("Toon_Ramp_Tint", data.ToonRampTint);
    material.Set("Toon_Ramp_Offset", data.ToonRampOffset);
    material.Set("_Toon_Ramp_Offset_Point", data.ToonRampOffsetPoint);
    material.Set("Rim_Power", data.RimPower);
    material.Set("Brightness_Rim", data.RimBrightness);
    material.Set("_Ambient", data.Ambient);
    material.textures["MainTex"] = data.MainTexture;
    material.textures["Mask_R_Emission"] = data.EmissionTexture;
    material.textures["_Normalmap"] = data.NormalMap;
}

void CharacterFusionPart::SetSkinColors(const engine::Color& first, const engine::Color& second) {
    partRenderer->OwnMaterial().Set("_Skincolor1", first);
    partRenderer->OwnMaterial().Set("_Skincolor2", second);
}

void CharacterHornFusionPart::SetFusionPartData(const CharacterFusionPartData& data) {
    const auto& horn = dynamic_cast<const CharacterHornFusionPartData&>(data);
    CharacterFusionPart::SetFusionPartData(data);
    ReplaceMesh(shownHorn, horn.HornMesh.Get(), *meshFilter);
    graphicHolder->GetTransform().SetLocalPosition(horn.PositionOffset);
    graphicHolder->GetTransform().SetLocalRotation(engine::Rotation::FromEuler(horn.RotationOffset));
}

void CharacterFusionController::ApplyFusionData(const CharacterFusionInfo& look) {
    auto dress = [&](CharacterFusionPart& part, const CharacterFusionPartData& data) {
        part.SetFusionPartData(data);
        part.SetSkinColors(look.BaseSkinColor1, look.BaseSkinColor2);
    };
    dress(*headPart, *look.headHornPart);
    dress(*bodyPart, *look.bodyPart);
    dress(*handPart, *look.handPart);
    dress(*legPart, *look.legPart);
    dress(*hornPart, *look.headHornPart);
}

void FusionTestController::OnCreated() {
    engine::uiInput->onKey.Add(this, &FusionTestController::OnKey);
}

void FusionTestController::OnKey(const engine::KeyEvent& event) {
    const bool isSpacePressed = event.key == engine::Key::Space && event.isDown && !event.isRepeat;
    if (isSpacePressed && fusionData && fusionController) fusionController->ApplyFusionData(*fusionData);
}

} // namespace game
