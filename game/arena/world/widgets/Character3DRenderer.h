#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/view/Camera.h"

namespace arena {

class ScriptableBaseEquipmentData;

/// Draws one arena hero with its weapon into a picture, which the end windows show in a `RawPicture`.
class Character3DRenderer : public engine::Component {
public:
    engine::Ref<engine::SceneObject> characterHolder;
    engine::Ref<engine::Camera> renderCamera; // its object is switched off until there is a picture to draw into
    glm::vec2 renderTextureSize{500, 500};    // pixels
    std::string restingPose;                  // a flag of the hero's animator, for who is shown next; empty: none
    REFLECT(Character3DRenderer, characterHolder, renderCamera, renderTextureSize)

    /// Replaces who is shown; an empty id does nothing. Of overlapping calls the latest wins.
    engine::Task<> ShowCharacter(std::string characterId, int skinId, std::string weaponId);
    /// There as soon as `ShowCharacter` returns, and always the same one.
    const std::shared_ptr<engine::Picture>& OutputTexture() const { return outputTexture; }

private:
    void AimCamera();
    void ShowBuiltInSword();
    void Equip(const engine::SceneObject& original, const ScriptableBaseEquipmentData& weapon);

    std::shared_ptr<engine::Picture> outputTexture;
    engine::Ref<engine::SceneObject> currentCharacter; // the weapon hangs on it
    int requests = 0;
};

} // namespace arena
