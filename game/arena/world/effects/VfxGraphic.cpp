/*
 * Loads an effect's model under this holder and ties the holder to an entity. Loading and
 * anchoring are independent and may finish in either order. Attaching makes the holder a child of
 * the bone, while following leaves the parent alone and waits for the handler to call a move
 * method in each frame. The bush look is applied again whenever the model, the anchor or the
 * vision changes.
 */
#include "game/arena/world/effects/VfxGraphic.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/content/ResourceLoader.h"

using namespace engine;

namespace arena {

void VfxGraphic::OnCreated() {
    if (!App::Current().IsServer())
        Listen(CoreGameplayEventID::EntityBushVisionChange, this, &VfxGraphic::OnBushVisionChange);
}

Task<> VfxGraphic::Load(std::string path, glm::vec3 positionOffset, glm::quat rotationOffset) {
    const int request = ++loadRequests;
    const Ref<SceneObject> original = co_await ResourceLoader::LoadVfx(std::move(path));
    // With two loads under way, the first holds 1 while loadRequests is 2, so its result is
    // dropped whichever finishes first. A failed load keeps the earlier model.
    if (!original || request != loadRequests || IsGoing()) co_return;

    // A mirror hears of its graphic twice, a round trip apart. A new copy would make a burst flash twice.
    if (!model || modelTemplate.Get() != original.Get()) {
        Destroy(model);
        model = &Instantiate(*original, &GetObject());
        modelTemplate = original;
    }
    model->GetTransform().SetLocalPosition(positionOffset);
    model->GetTransform().SetLocalRotation(rotationOffset);
    ApplyBushLook("OnModelFinishedLoad");
}

void VfxGraphic::AttachTo(ArenaEntity* entity, std::string_view bone) {
    // Must be set before SetAnchor, because FindBone reads it to decide whether to change the
    // parent.
    isAttached = true;
    if (entity) SetAnchor(*entity, bone);
}

void VfxGraphic::Follow(ArenaEntity* entity, std::string_view bone) {
    isAttached = false;
    if (entity) SetAnchor(*entity, bone);
}

void VfxGraphic::MoveToBone() {
    if (anchorBone) GetTransform().SetPosition(anchorBone->GetTransform().Position());
}

void VfxGraphic::MoveToAnchor() {
    if (anchor && anchorBone) GetTransform().SetPosition(anchor->Position());
}

void VfxGraphic::SetAnchor(ArenaEntity& entity, std::string_view bone) {
    // Without this the former anchor would go on calling FindBone at its model changes, and
    // setting the same anchor twice would register it twice.
    if (anchor) anchor->onModelChanged.RemoveAllOf(this);
    anchor = &entity;
    boneName = bone;
    entity.onModelChanged.Add(this, &VfxGraphic::FindBone);
    FindBone();
    ApplyBushLook();
}

void VfxGraphic::FindBone() {
    anchorBone = anchor->FindModelBone(boneName);
    // Falls back from the named bone to the graphic holder, and then to the entity's own object.
    if (!anchorBone) anchorBone = anchor->GraphicHolder() ? anchor->GraphicHolder() : &anchor->GetObject();
    if (!isAttached) return;
    GetObject().SetParent(anchorBone.Get(), false);
    // The holder sits exactly on the bone; the row's offsets are on the model below it and survive
    // the change of parent.
    GetTransform().SetLocalPosition(glm::vec3(0));
    GetTransform().SetLocalRotation(glm::quat(1, 0, 0, 0));
}

void VfxGraphic::OnBushVisionChange(BushVisionHandler* vision) {
    // The event tells of any entity's vision, so others than the anchor are filtered out.
    if (vision && vision->OwnerEntity() == anchor.Get()) ApplyBushLook("On bush vision changed");
}

void VfxGraphic::ApplyBushLook(std::string_view occasion) {
    // Load and SetAnchor both call this, so whichever comes second finds both parts and applies
    // the look.
    if (!model || !anchor) return;
    if (logsBushLook && !occasion.empty()) Log::Debug("{}: {}", occasion, anchor->IsShowBushGraphic());
    model->SetActive(!anchor->IsShowBushGraphic());
}

} // namespace arena
