#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/input/InputEvent.h"
#include "engine/view/Renderer.h"

#include <string>

// A fused hero is put together from interchangeable parts that share two skin colours. Meshes are templates, of which a
// copy is put below the part; textures are the paths of pictures.

namespace game {

/// How one part of a fused hero looks.
class CharacterFusionPartData : public engine::DataAsset {
public:
    engine::Ref<engine::SceneObject> Part; // the mesh
    engine::Color SkinColor1, SkinColor2;  // a whole look replaces these two
    engine::Color Scute, EyeWhiteColor, TeethColor, EyeBlackColor;
    std::string MainTexture, EmissionTexture;
    float ToonRampSmoothness = 0;
    engine::Color ToonRampTint;
    float ToonRampOffset = 0;
    float ToonRampOffsetPoint = 0;
    float RimPower = 0;
    float RimBrightness = 0;
    float Ambient = 0;
    std::string NormalMap;
    REFLECT(CharacterFusionPartData, Part, SkinColor1, SkinColor2, Scute, EyeWhiteColor, TeethColor, EyeBlackColor,
            MainTexture, EmissionTexture, ToonRampSmoothness, ToonRampTint, ToonRampOffset, ToonRampOffsetPoint,
            RimPower, RimBrightness, Ambient, NormalMap)
};

class CharacterHornFusionPartData : public CharacterFusionPartData {
public:
    engine::Ref<engine::SceneObject> HornMesh;
    glm::vec3 PositionOffset{0};
    glm::vec3 RotationOffset{0}; // Euler angles in degrees
    REFLECT_DERIVED(CharacterHornFusionPartData, CharacterFusionPartData, HornMesh, PositionOffset, RotationOffset)
};

/// A head together with its horn.
class CharacterHeadHornPartData : public CharacterHornFusionPartData {
public:
    REFLECT_DERIVED(CharacterHeadHornPartData, CharacterHornFusionPartData)
};

/// A whole look.
struct CharacterFusionInfo {
    engine::Color BaseSkinColor1, BaseSkinColor2;
    engine::Ref<CharacterFusionPartData> bodyPart, handPart;
    engine::Ref<CharacterFusionPartData> headHornPart; // must have a horn
    engine::Ref<CharacterFusionPartData> legPart;
    REFLECT(CharacterFusionInfo, BaseSkinColor1, BaseSkinColor2, bodyPart, handPart, headHornPart, legPart)
};

/// A whole look that ships with the game.
class CharacterFusionData : public engine::DataAsset, public CharacterFusionInfo {
public:
    engine::Ref<CharacterFusionPartData> hornPart; // not shown: the horn comes with the head
    REFLECT_DERIVED(CharacterFusionData, CharacterFusionInfo, hornPart)
};

/// The paths of the four parts of a look.
struct FusionLoadParameters {
    std::string headHornPart, bodyPart, handPart, legPart;
};

/// None where a path led nowhere.
struct FusionLoadedData {
    engine::Ref<CharacterFusionPartData> headHornPart, bodyPart, handPart, legPart;
};

/// One part of a fused hero's model.
class CharacterFusionPart : public engine::Component {
public:
    engine::Ref<engine::Renderer> partRenderer;
    REFLECT(CharacterFusionPart, partRenderer)

    /// Sets the renderer's own material. Only a part of a figure also gets the mesh.
    virtual void SetFusionPartData(const CharacterFusionPartData& data);
    void SetSkinColors(const engine::Color& first, const engine::Color& second);

private:
    engine::Ref<engine::SceneObject> shownMesh;
};

class CharacterHornFusionPart : public CharacterFusionPart {
public:
    engine::Ref<engine::SceneObject> graphicHolder; // places the horn
    engine::Ref<engine::SceneObject> meshFilter;    // gets the horn's mesh
    REFLECT_DERIVED(CharacterHornFusionPart, CharacterFusionPart, graphicHolder, meshFilter)

    /// Throws `std::bad_cast` for a description without a horn.
    void SetFusionPartData(const CharacterFusionPartData& data) override;

private:
    engine::Ref<engine::SceneObject> shownHorn;
};

/// Dresses the parts of a model in a look. The descriptions, which are shared assets, stay as they are.
class CharacterFusionController : public engine::Component {
public:
    engine::Ref<CharacterFusionPart> headPart, bodyPart, handPart, legPart, hornPart;
    REFLECT(CharacterFusionController, headPart, bodyPart, handPart, legPart, hornPart)

    void ApplyFusionData(const CharacterFusionInfo& look);
};

/// For trying a look in a test scene: the space key applies it.
class FusionTestController : public engine::Component {
public:
    engine::Ref<CharacterFusionData> fusionData;
    engine::Ref<CharacterFusionController> fusionController;
    REFLECT(FusionTestController, fusionData, fusionController)

    void OnCreated() override;

private:
    void OnKey(const engine::KeyEvent& event);
};

} // namespace game
