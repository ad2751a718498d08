/*
 * Declares the common ground of props that the server creates: a shared record fixes model,
 * collider and blocking, while skin and team belong to the single prop. InitializeProp drives the
 * protected loading steps, which subclasses extend. For late joiners a subclass with more state
 * overrides ServerSyncData and sends its own struct, derived from the one below, through its own
 * call.
 */
#pragma once
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/world/props/IStaticMapProp.h"

namespace arena {

class ScriptableBaseMapPropData;

// Carries the record's id and not its contents, so client and server must hold the same record
// under that id.
struct BaseDynamicPropSyncData : BaseArenaEntitySyncData {
    std::string propDataId;
    int skinId = 0;
    ArenaTeam team = ArenaTeam::Undefined;
    REFLECT_DERIVED(BaseDynamicPropSyncData, BaseArenaEntitySyncData, propDataId, skinId, team)
};

/// A prop that the server creates from a place-holder of the map. This one only shows a model and blocks.
class BaseDynamicProp : public ArenaEntity, public IStaticMapProp {
public:
    REFLECT_DERIVED(BaseDynamicProp, ArenaEntity)

    /// Null on a client until the server's record has come.
    const ScriptableBaseMapPropData* PropData() const { return propData; }
    int SelectedSkinId() const { return selectedSkinId; }
    ArenaTeam Team() const override { return team; }
    bool CanBeTargeted() const override { return false; }
    // Only the server knows these two.
    bool Walkable() const override { return walkable; }
    bool PreventBulletGoThrough() const override { return preventBulletGoThrough; }

    /// On the server.
    virtual void InitializeProp(const ScriptableBaseMapPropData& data, int skinId);
    // Goes through the network call; DoSetTeam is what writes the member.
    virtual void SetTeam(ArenaTeam value);
    void ApplyColliderData(const AColliderSizeData* size) override;

protected:
    // An override calls this one first and then reads its own fields from the derived record.
    virtual void LoadPropData(const ScriptableBaseMapPropData& data);
    // Does nothing here. It is the last step of LoadPropData, so an override finds tag, layer and
    // collider already set.
    virtual void LoadAdditionalData(AdditionalData entries) {}
    virtual void InitializeGraphic();
    engine::Task<engine::Ref<engine::SceneObject>> GetGraphicObject(std::string modelPath, int skinId) override;

    void CheckAndRequestSyncData() override;
    void ServerSyncData(engine::ConnectionId connection) override;
    BaseDynamicPropSyncData CreatePropSyncData() const;
    // A subclass's receiver calls this before it applies its own fields.
    void ApplySyncPropData(const BaseDynamicPropSyncData& data);

private:
    void ReceivePropData(std::optional<BaseDynamicPropSyncData> data);
    void DoSetTeam(ArenaTeam value) { team = value; }

    // Not owned: the record must outlive the prop, which keeps reading it after loading.
    const ScriptableBaseMapPropData* propData = nullptr;
    int selectedSkinId = 0;
    ArenaTeam team = ArenaTeam::Undefined;
    bool walkable = false;
    bool preventBulletGoThrough = false;

    engine::ToOne<&BaseDynamicProp::ReceivePropData> TargetRpcSyncPropData{this};
    engine::ToObservers<&BaseDynamicProp::DoSetTeam, engine::Kept> ClientRpcSetTeam{this};
};

} // namespace arena
