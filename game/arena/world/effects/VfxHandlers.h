#pragma once
#include "engine/assets/Reference.h"
#include "engine/network/NetworkComponent.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/world/effects/IArenaVfxHandler.h"
#include "game/arena/world/effects/VfxGraphic.h"

// An effect stays where it was created, hangs on a bone of its anchor, or follows it without turning. Each of the three
// has a networked form, which the server times and ends, and a local one that a client runs for itself.

namespace arena {

/// The row, the lifetime and the graphic, which both forms have.
class BaseVfxHandler : public IArenaVfxHandler {
public:
    engine::Ref<VfxGraphic> graphicHolder;

    float CurrentLifeTime() const final { return currentLifeTime; }
    const ScriptableBaseVfxData* VfxData() const final { return vfxData; }
    engine::SceneObject* GraphicHolder() const final { return graphicHolder ? &graphicHolder->GetObject() : nullptr; }
    engine::SceneObject* Model() const final { return graphicHolder ? graphicHolder->Model() : nullptr; }

    void InitializeVfx(const ScriptableBaseVfxData& data) final;
    void Show(ArenaEntity* anchor) override { isShowed = true; }
    /// Counts the lifetime down, in seconds, and hides the effect at its end.
    void Refresh(float delta);

protected:
    virtual void LoadGraphic(const ScriptableBaseVfxData& data);
    void DoLoadGraphic(std::string path, glm::vec3 positionOffset, glm::quat rotationOffset);
    /// The holder may hang on the anchor, where it would outlive the handler's object.
    void DestroyGraphic() { engine::Destroy(GraphicHolder()); }
    /// The anchor's death ends the effect, for as long as `self` lives.
    void HideAtDeathOf(ArenaEntity* anchor, engine::Component& self);
    std::string_view BoneName() const;

    bool isShowed = false;

private:
    const ScriptableBaseVfxData* vfxData = nullptr;
    float currentLifeTime = 0;
};

// Networked

class DefaultVfxHandler : public engine::NetworkComponent, public BaseVfxHandler {
public:
    REFLECT(DefaultVfxHandler, graphicHolder)

    /// Only the server can end it.
    void Hide() final;

    void OnClientStarted() override;
    void OnFrame() override;
    void OnDestroyed() override { DestroyGraphic(); }

protected:
    virtual void ServerSyncData(engine::ConnectionId connection);
    /// Does nothing but log when the client has no such row.
    void ApplySyncData(std::string vfxId);

private:
    void LoadGraphic(const ScriptableBaseVfxData& data) final;
    void ReceiveGraphic(std::string path, glm::vec3 positionOffset, glm::quat rotationOffset);
    void DoClientHide() { DestroyGraphic(); }

    engine::ToServer<&DefaultVfxHandler::ServerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&DefaultVfxHandler::ApplySyncData> TargetRpcSyncData{this};
    engine::ToObservers<&DefaultVfxHandler::ReceiveGraphic> ClientRpcLoadGraphic{this};
    engine::ToObservers<&DefaultVfxHandler::DoClientHide> ClientRpcHide{this};
};

/// A networked effect that has an anchor, and ends with the anchor's death.
class AnchoredVfxHandler : public DefaultVfxHandler {
public:
    REFLECT_DERIVED(AnchoredVfxHandler, DefaultVfxHandler)

    void Show(ArenaEntity* anchor) final;

protected:
    /// On a client.
    virtual void DoAttachTarget(engine::Ref<ArenaEntity> entity, std::string bone) = 0;

private:
    void ServerSyncData(engine::ConnectionId connection) final;
    void ApplyAnchoredSyncData(std::string vfxId, engine::Ref<ArenaEntity> entity);

    engine::ToOne<&AnchoredVfxHandler::ApplyAnchoredSyncData> TargetRpcSyncDataAttach{this};
    engine::ToObservers<&AnchoredVfxHandler::DoAttachTarget> ClientRpcDoAttachTarget{this};

    engine::Ref<ArenaEntity> attachEntity; // on the server
};

class AttachVfxHandler : public AnchoredVfxHandler {
public:
    REFLECT_DERIVED(AttachVfxHandler, AnchoredVfxHandler)

private:
    void DoAttachTarget(engine::Ref<ArenaEntity> entity, std::string bone) override;
};

/// Follows the bone.
class FollowVfxHandler : public AnchoredVfxHandler {
public:
    REFLECT_DERIVED(FollowVfxHandler, AnchoredVfxHandler)

    void OnFrame() override;

private:
    void DoAttachTarget(engine::Ref<ArenaEntity> entity, std::string bone) override;
};

// Local

class DefaultVfxHandler_Local : public engine::Component, public BaseVfxHandler {
public:
    REFLECT(DefaultVfxHandler_Local, graphicHolder)

    void Hide() final;

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { DestroyGraphic(); }
};

class AttachVfxHandler_Local : public DefaultVfxHandler_Local {
public:
    REFLECT_DERIVED(AttachVfxHandler_Local, DefaultVfxHandler_Local)

    void Show(ArenaEntity* anchor) override;
};

/// Follows the anchor's own position, not a bone's.
class FollowVfxHandler_Local : public DefaultVfxHandler_Local {
public:
    REFLECT_DERIVED(FollowVfxHandler_Local, DefaultVfxHandler_Local)

    void Show(ArenaEntity* anchor) override;
    void OnFrame() override;
};

} // namespace arena
