/*
 * Carries an effect from its row to its end, in networked and local forms over one shared base.
 * InitializeVfx stores the row and loads the graphic, Show starts the countdown and sets the
 * anchor, and Hide ends it all. In the networked form the server keeps the time and tells clients
 * what to load, where to attach and when to remove it. A client that has no row asks for it when
 * it starts. The local form does the same steps by direct calls.
 */
#include "game/arena/world/effects/VfxHandlers.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/network/Network.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/PresentationRecords.h"

using namespace engine;

namespace arena {
namespace {

constexpr float endlessVfxLifeTime = -1;

} // namespace

void BaseVfxHandler::InitializeVfx(const ScriptableBaseVfxData& data) {
    vfxData = &data;
    currentLifeTime = data.lifeTime;
    // A virtual call: on the server the networked form sends the graphic's path to the clients
    // instead of loading it.
    LoadGraphic(data);
}

void BaseVfxHandler::Refresh(float delta) {
    // Time runs only after Show. The row's own value is compared, so an endless effect keeps its
    // -1 and never reaches the cap at 0 below.
    if (!isShowed || !vfxData || vfxData->lifeTime == endlessVfxLifeTime) return;
    currentLifeTime = std::max(currentLifeTime - delta, 0.0f);
    if (currentLifeTime == 0) Hide();
}

void BaseVfxHandler::LoadGraphic(const ScriptableBaseVfxData& data) {
    DoLoadGraphic(data.graphicPath, data.graphicPositionOffset, data.graphicRotationOffset);
}

void BaseVfxHandler::DoLoadGraphic(std::string path, glm::vec3 positionOffset, glm::quat rotationOffset) {
    if (graphicHolder) Start(graphicHolder->Load(std::move(path), positionOffset, rotationOffset));
}

void BaseVfxHandler::HideAtDeathOf(ArenaEntity* anchor, Component& self) {
    IArenaAttackableEntity* mortal = anchor ? anchor->AsAttackable() : nullptr;
    // This base is not a Component, so the handler passes itself as `self` to own the
    // subscription. An anchor that cannot be attacked gets none.
    if (mortal) mortal->onUnitDie.Add(&self, [this](ArenaEntity*, ArenaEntity*) { Hide(); });
}

std::string_view BaseVfxHandler::BoneName() const {
    return vfxData ? std::string_view(vfxData->attachBoneName) : "";
}

// Networked

void DefaultVfxHandler::Hide() {
    // The end of the lifetime and the anchor's death can both lead here; after the first call the
    // handler is no longer spawned and the second does nothing.
    if (!IsServer() || !IsSpawned()) return;
    isShowed = false;
    // Must go out before the despawn, while the handler can still reach its clients.
    ClientRpcHide();
    network->Despawn(*this);
}

void DefaultVfxHandler::OnClientStarted() {
    // ReceiveGraphic brings a path but no row, so the row of a client comes from this request. The
    // answer loads the graphic as well.
    if (!VfxData()) ServerRpcRequestSyncData(LocalConnection());
    Log::Debug("register event");
}

void DefaultVfxHandler::OnFrame() {
    // Clients do not count, so CurrentLifeTime on them stays at the value from the row.
    if (IsServer()) Refresh(Time::Delta());
}

void DefaultVfxHandler::ServerSyncData(ConnectionId connection) {
    if (VfxData()) TargetRpcSyncData(connection, VfxData()->ID());
}

void DefaultVfxHandler::ApplySyncData(std::string vfxId) {
    if (const auto* data = AContentProvider::Instance()->GetVfxData(vfxId)) InitializeVfx(*data);
}

void DefaultVfxHandler::LoadGraphic(const ScriptableBaseVfxData& data) {
    if (IsServer()) {
        ClientRpcLoadGraphic(data.graphicPath, data.graphicPositionOffset, data.graphicRotationOffset);
    } else {
        BaseVfxHandler::LoadGraphic(data);
    }
}

void DefaultVfxHandler::ReceiveGraphic(std::string path, glm::vec3 positionOffset, glm::quat rotationOffset) {
    DoLoadGraphic(std::move(path), positionOffset, rotationOffset);
}

void AnchoredVfxHandler::Show(ArenaEntity* anchor) {
    if (!IsSpawned()) return; // Its poster has hidden it already.
    DefaultVfxHandler::Show(anchor);
    attachEntity = anchor;
    HideAtDeathOf(anchor, *this);
    // The bone's name travels along because a client may not have its row yet.
    if (IsServer() && anchor) ClientRpcDoAttachTarget(attachEntity, std::string(BoneName()));
}

void AnchoredVfxHandler::ServerSyncData(ConnectionId connection) {
    if (!VfxData() || !attachEntity) return;
    const auto* character = dynamic_cast<ArenaCharacter*>(attachEntity.Get());
    // Anchors that are not characters pass the test. For a dead character nothing is sent, so a
    // late client does not start an effect that its death has ended.
    if (!character || !character->IsDead()) TargetRpcSyncDataAttach(connection, VfxData()->ID(), attachEntity);
}

void AnchoredVfxHandler::ApplyAnchoredSyncData(std::string vfxId, Ref<ArenaEntity> entity) {
    // The row comes first, since BoneName is empty without it. If the client does not know the id,
    // nothing is attached.
    ApplySyncData(std::move(vfxId));
    if (VfxData()) DoAttachTarget(entity, std::string(BoneName()));
}

void AttachVfxHandler::DoAttachTarget(Ref<ArenaEntity> entity, std::string bone) {
    if (graphicHolder) graphicHolder->AttachTo(entity.Get(), bone);
}

void FollowVfxHandler::DoAttachTarget(Ref<ArenaEntity> entity, std::string bone) {
    if (graphicHolder) graphicHolder->Follow(entity.Get(), bone);
}

void FollowVfxHandler::OnFrame() {
    AnchoredVfxHandler::OnFrame();
    if (graphicHolder) graphicHolder->MoveToBone();
}

// Local

void DefaultVfxHandler_Local::Hide() {
    // Only the first call after Show goes on, so a timeout and a death cannot both destroy the
    // object. Unlike in the networked form, a Hide before Show has no effect.
    if (!std::exchange(isShowed, false)) return;
    DestroyGraphic();
    Destroy(&GetObject());
}

void DefaultVfxHandler_Local::OnCreated() {
    Log::Debug("register vfx event local");
}

void DefaultVfxHandler_Local::OnFrame() {
    Refresh(Time::Delta());
}

void AttachVfxHandler_Local::Show(ArenaEntity* anchor) {
    DefaultVfxHandler_Local::Show(anchor);
    HideAtDeathOf(anchor, *this);
    // Needs a graphicHolder from the template. The anchor may be null, and the effect then stays
    // where it was created.
    graphicHolder->AttachTo(anchor, BoneName());
}

void FollowVfxHandler_Local::Show(ArenaEntity* anchor) {
    DefaultVfxHandler_Local::Show(anchor);
    HideAtDeathOf(anchor, *this);
    graphicHolder->Follow(anchor, BoneName());
}

void FollowVfxHandler_Local::OnFrame() {
    // The countdown runs first and may end the effect in this very frame, so the holder is tested
    // after it.
    DefaultVfxHandler_Local::OnFrame();
    if (graphicHolder) graphicHolder->MoveToAnchor();
}

} // namespace arena
