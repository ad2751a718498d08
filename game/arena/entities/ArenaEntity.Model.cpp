// What a client shows of an entity.
#include "game/arena/entities/ArenaEntity.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Instantiate.h"
#include "game/arena/entities/ArenaObjectModel.h"
#include "game/arena/entities/components/CharacterVfxVisualizer.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/ResourceLoader.h"
#include "game/combat/core/units/SlotManagers.h"

using engine::Ref;
using engine::SceneObject;
using engine::Task;

namespace arena {
namespace {

constexpr float alphaInBush = 0.5f;

// Leaves out empty slots, so the result can be shorter than the map. The pointers do not own what
// they point to.
template <class T>
std::vector<T*> AllInSlots(const game::SlotMap<T>& slots) {
    std::vector<T*> all;
    for (const auto& [slot, filling] : slots) {
        if (filling) all.push_back(filling.Get());
    }
    return all;
}

} // namespace

// Loading

Task<> ArenaEntity::LoadGraphic(std::string modelPath, std::string animatorPath, int skinId,
                                glm::vec3 graphicPositionOffset, glm::quat graphicRotationOffset) {
    // The server loads no model itself: it sends the request on and is done. Arguments are taken
    // by value because a suspended coroutine may outlive the caller's.
    if (IsServer()) {
        ClientRpcLoadGraphic(modelPath, animatorPath, skinId, graphicPositionOffset, graphicRotationOffset);
    } else {
        co_await DoLoadGraphic(modelPath, animatorPath, skinId, graphicPositionOffset, graphicRotationOffset);
    }
}

Task<> ArenaEntity::DoLoadGraphic(std::string modelPath, std::string animatorPath, int skinId,
                                  glm::vec3 graphicPositionOffset, glm::quat) {
    // Numbers the request so that a slow load cannot replace a newer one. If request 2 starts
    // while 1 is loading, 1 finds the counter at 2 and drops its result.
    const int request = ++graphicRequests;
    const Ref<SceneObject> original = co_await GetGraphicObject(std::move(modelPath), skinId);
    // A failed load keeps the current model, though requests before this one are already outdated.
    if (!original) co_return;
    const Ref<engine::AnimatorController> controller = co_await ResourceLoader::LoadAnimator(std::move(animatorPath));
    if (request == graphicRequests) ReplaceModel(*original, controller, graphicPositionOffset);
}

Task<Ref<SceneObject>> ArenaEntity::GetGraphicObject(std::string modelPath, int skinId) {
    return ResourceLoader::LoadCharacterModel(ResourceLoader::SkinLabel(modelPath, skinId));
}

void ArenaEntity::ReplaceModel(const SceneObject& original, Ref<engine::AnimatorController> controller,
                               const glm::vec3& offset) {
    engine::Destroy(model);
    // Without a holder the model hangs directly under the entity's own object.
    SceneObject& newModel = engine::Instantiate(original, graphicHolder ? graphicHolder.Get() : &GetObject());
    model = &newModel;
    // The offset is the starting place; `PlaceModel` then overrides it with a position, rotation
    // or scale that was set earlier.
    newModel.GetTransform().SetLocalPosition(offset);
    newModel.GetTransform().SetLocalRotation(glm::quat(1, 0, 0, 0));
    PlaceModel();

    auto* animator = newModel.GetComponent<engine::Animator>();
    // A model without an animator gets one if there is a controller to play.
    if (controller && !animator) animator = &newModel.AddComponent<engine::Animator>();
    if (entityAnimator) entityAnimator->SetAnimator(animator, controller);

    // The slot managers must be those of the new model before the visualizer and the listeners
    // hear of it, or they would look up parts of the destroyed one.
    InitGraphic(newModel);
    if (vfxVisualizer) vfxVisualizer->OnModelChanged();
    // The new model knows nothing of the bush that the entity may be standing in.
    ApplyBushLook(bushLook);
    onModelChanged.Post();
}

void ArenaEntity::InitGraphic(SceneObject& newModel) {
    // Has to run before the managers are fetched below. One that the model lacks stays null, and
    // the lookups then give null or an empty list.
    game::InitSlotManagers(newModel);
    boneManager = newModel.GetComponent<game::BaseBoneManager>();
    bodyPartManager = newModel.GetComponent<game::BaseBodyPartManager>();
    graphicPartManager = newModel.GetComponent<game::BaseGraphicPartManager>();
}

// Parts

ArenaObjectModel* ArenaEntity::ObjectModel() const {
    // Null until a model is in, and for a model without this component.
    return model ? model->GetComponent<ArenaObjectModel>() : nullptr;
}

SceneObject* ArenaEntity::FindModelBone(std::string_view bone) const {
    return boneManager ? boneManager->GetBone(bone) : nullptr;
}

SceneObject* ArenaEntity::GetModelPart(std::string_view part) const {
    return bodyPartManager ? bodyPartManager->GetBodyPart(part) : nullptr;
}

engine::Renderer* ArenaEntity::GetGraphicPart(std::string_view part) const {
    return graphicPartManager ? graphicPartManager->GetGraphicPart(part) : nullptr;
}

std::vector<SceneObject*> ArenaEntity::GetAllModelBone() const {
    return boneManager ? AllInSlots(boneManager->Bones()) : std::vector<SceneObject*>();
}

std::vector<SceneObject*> ArenaEntity::GetAllModelPart() const {
    return bodyPartManager ? AllInSlots(bodyPartManager->Parts()) : std::vector<SceneObject*>();
}

std::vector<engine::Renderer*> ArenaEntity::GetAllModelGraphicPart() const {
    return graphicPartManager ? AllInSlots(graphicPartManager->Parts()) : std::vector<engine::Renderer*>();
}

// Its place in the holder

void ArenaEntity::DoSetModelLocalPosition(glm::vec3 position) {
    // Remembered even without a model, so that `PlaceModel` can apply it to the next one. Rotation
    // and scale work the same way.
    modelPosition = position;
    if (model) model->GetTransform().SetLocalPosition(position);
}

void ArenaEntity::DoSetModelLocalRotation(glm::quat rotation) {
    modelRotation = rotation;
    if (model) model->GetTransform().SetLocalRotation(rotation);
}

void ArenaEntity::DoSetModelScaleAxes(glm::vec3 scale) {
    modelScale = scale;
    if (model) model->GetTransform().SetLocalScale(scale);
}

// Values that were not set leave the model as `ReplaceModel` put it.
void ArenaEntity::PlaceModel() {
    if (modelPosition) DoSetModelLocalPosition(*modelPosition);
    if (modelRotation) DoSetModelLocalRotation(*modelRotation);
    if (modelScale) DoSetModelScaleAxes(*modelScale);
}

// Bushes

void ArenaEntity::ShowBushGraphic(bool canSeeThrough) {
    // Stored as well as applied, since the model may still be loading or be replaced later.
    bushLook = canSeeThrough ? BushLook::Faded : BushLook::Hidden;
    ApplyBushLook(bushLook);
}

void ArenaEntity::HideBushGraphic() {
    bushLook = BushLook::InTheOpen;
    ApplyBushLook(bushLook);
}

// Does nothing before the first word about bushes, or for a model without an `ArenaObjectModel`.
void ArenaEntity::ApplyBushLook(BushLook look) {
    ArenaObjectModel* fader = ObjectModel();
    if (!fader || look == BushLook::Untold) return;
    // A hidden model keeps its alpha, as it is switched off anyway. Faded gives 0.5, and coming
    // into the open restores 1.
    if (look != BushLook::Hidden) fader->SetRenderAlpha(look == BushLook::Faded ? alphaInBush : 1);
    model->SetActive(look != BushLook::Hidden);
}

} // namespace arena
