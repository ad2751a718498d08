/*
 * Builds a hero with its weapon under a holder and has a camera draw it into a picture.
 * `ShowCharacter` works in stages, waiting for the hero model, its animator and the weapon model
 * in turn. After each wait it compares its own number with `requests` and goes no further if a
 * later call has raised it. `currentCharacter` carries the hero from stage to stage.
 */
#include "game/arena/world/widgets/Character3DRenderer.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Instantiate.h"
#include "engine/draw/Picture.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/ResourceLoader.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "game/combat/core/units/SlotManagers.h"

#include <algorithm>

using namespace engine;

namespace arena {
namespace {

constexpr std::string_view caneAnimatorPath = "Animators/ArthurAnimator_Cane";

} // namespace

Task<> Character3DRenderer::ShowCharacter(std::string characterId, int skinId, std::string weaponId) {
    // Leaving before the counter goes up lets an earlier call that is still loading finish. No
    // picture is made on this path.
    if (characterId.empty()) co_return;
    const int request = ++requests;
    AimCamera();
    Destroy(std::exchange(currentCharacter, nullptr));

    const auto* character = AContentProvider::Instance()->GetCharacterData(characterId);
    const auto* weapon = AContentProvider::Instance()->GetEquipmentData(weaponId);
    if (!character) co_return;
    const Ref<SceneObject> model =
        co_await ResourceLoader::LoadCharacterModel(ResourceLoader::SkinLabel(character->modelCode, skinId));
    // If call 2 starts while call 1 waits above, `requests` is 2 and call 1 ends here, so the
    // holder doesn't get a second hero.
    if (!model || request != requests) co_return;
    currentCharacter = &Instantiate(*model, characterHolder.Get());
    game::InitSlotManagers(*currentCharacter);

    const std::string animatorPath = character->animatorCode + (weapon ? weapon->overrideAnimationSuffix : "");
    const Ref<AnimatorController> controller = co_await ResourceLoader::LoadAnimator(animatorPath);
    if (request != requests) co_return;
    if (controller) {
        auto& animator = currentCharacter->GetOrAddComponent<Animator>();
        animator.SetController(controller);
        if (!restingPose.empty()) animator.SetFlag(restingPose, true);
    }

    // With this animator the sword is a part of the body that only needs switching on, so no
    // weapon model is loaded.
    if (animatorPath == caneAnimatorPath) co_return ShowBuiltInSword();
    if (!weapon) co_return;
    const Ref<SceneObject> weaponModel = co_await ResourceLoader::LoadEquipmentModel(weapon->graphicCode);
    if (weaponModel && request == requests) Equip(*weaponModel, *weapon);
}

void Character3DRenderer::AimCamera() {
    const glm::ivec2 pixels = renderTextureSize;
    // Made once and kept, so a later change of `renderTextureSize` has no effect.
    if (!outputTexture) outputTexture = std::make_shared<Picture>(PixelSize{pixels.x, pixels.y});
    renderCamera->SetTarget(outputTexture);
    renderCamera->GetObject().SetActive(true);
}

void Character3DRenderer::ShowBuiltInSword() {
    const auto* parts = currentCharacter->GetComponent<game::BaseBodyPartManager>();
    if (SceneObject* sword = parts ? parts->GetBodyPart("Sword") : nullptr) sword->SetActive(true);
}

void Character3DRenderer::Equip(const SceneObject& original, const ScriptableBaseEquipmentData& weapon) {
    const auto pair =
        std::ranges::find(weapon.additionalDatas, WeaponEquipment::ATTACH_BONE_KEY, &KeyValuePairData::key);
    auto* bones = currentCharacter->GetComponent<game::BaseBoneManager>();
    // Without a bone entry, a bone manager or the named bone, the weapon hangs on the hero's root.
    SceneObject* bone = bones && pair != weapon.additionalDatas.end() ? bones->GetBone(pair->value) : nullptr;

    Transform& place = Instantiate(original, bone ? bone : currentCharacter.Get()).GetTransform();
    place.SetLocalPosition(glm::vec3(0));
    place.SetLocalRotation(glm::quat(1, 0, 0, 0));
}

} // namespace arena
