#pragma once
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"
#include "engine/physics/CollisionListener.h"

#include <optional>
#include <vector>

namespace arena {

class ArenaEntity;
class ArenaHero;

/// The sphere within which an entity sees into bushes.
class BushVisionDetector : public engine::Component, public engine::CollisionListener {
public:
    REFLECT(BushVisionDetector)

    engine::Event<engine::Collider&> onTriggerEnter;
    engine::Event<engine::Collider&> onTriggerExit;

    /// `size` is the sphere's radius.
    void SetUp(float size);

    void OnTriggerEnter(engine::Collider& other) override { onTriggerEnter.Post(other); }
    void OnTriggerExit(engine::Collider& other) override { onTriggerExit.Post(other); }
};

struct BushVisionSyncData {
    bool isInBush = false;
    bool isTemporaryReveal = false;
    std::vector<int> entityIdCanSee;
    REFLECT(BushVisionSyncData, isInBush, isTemporaryReveal, entityIdCanSee)
};

/// Whether an entity hides in a bush, and who sees it all the same. The server decides and sends every change; on a
/// client the handler of the local hero also fades the bushes around it.
class BushVisionHandler : public engine::NetworkComponent {
public:
    REFLECT(BushVisionHandler)

    engine::Event<bool> onRevealChanged; // on clients, with every record

    ArenaEntity* OwnerEntity() const { return ownerEntity.Get(); }
    bool IsInBush() const;
    bool IsRevealed() const;
    /// The ids of the entities that are near enough to see this one.
    const std::vector<int>& VisibleEntityIds() const { return visibleEntityIds; }
    /// Teams don't count: an ally in a bush is hidden like anybody else.
    bool CanBeSeen(const ArenaEntity& viewer) const;

    /// Whether the entity remembers whom it sees, and loses sight of them when it leaves its last bush.
    bool CanDetectOtherEntity() const { return canDetectOtherEntity; }
    void SetCanDetectOtherEntity(bool value) { canDetectOtherEntity = value; }
    /// Gives the entity its sight sphere.
    void SetUpBushVision(float range);

    // These do nothing on a client.
    void EnterBush();
    void ExitBush();
    /// Shows the entity to everybody for some seconds. A shorter reveal never cuts a longer one.
    void TemporaryRevealedAll(float time);
    void AddEntityCanSee(int id);
    void RemoveEntityCanSee(int id);
    /// The owner has died and sees nobody any more.
    void Clear();

    /// The server sends its record to all clients; a client asks for it.
    void SyncVision();
    /// From now on bushes are not counted and a reveal doesn't run out.
    void Disable() { isDisable = true; }

    void OnCreated() override;
    void OnFrame() override;

private:
    void OnSetLocalHero(ArenaHero* hero);
    bool IsOwnerDead() const;
    void OnSightEnter(engine::Collider& other);
    void OnSightExit(engine::Collider& other);
    void LoseSightOf(engine::Collider& other);
    /// The handler of the entity that a contact volume belongs to; none for the owner's own.
    BushVisionHandler* OtherHandlerOf(engine::Collider& other) const;
    void ClearVisibleEntities();

    BushVisionSyncData CreateSyncData() const;
    void DoClear();
    void ServerSyncVision(engine::ConnectionId connection);
    void ApplySyncData(std::optional<BushVisionSyncData> data);

    engine::ToObservers<&BushVisionHandler::DoClear> ObserverRpcClear{this};
    engine::ToServer<&BushVisionHandler::ServerSyncVision, engine::AnyClient> ServerRpcSyncVision{this};
    engine::ToOne<&BushVisionHandler::ApplySyncData> TargetRpcSyncVision{this};
    engine::ToObservers<&BushVisionHandler::ApplySyncData> ObserverRpcSyncVisionData{this};

    engine::Ref<ArenaEntity> ownerEntity;
    engine::Ref<BushVisionDetector> bushVisionDetector;
    std::vector<engine::Ref<engine::Collider>> stayingColliders; // inside the sight sphere
    std::vector<int> visibleEntityIds;
    bool canDetectOtherEntity = false;
    bool isDisable = false;

    // On the server
    int numberOfBush = 0;
    float revealTimeOut = 0; // seconds
    std::vector<engine::Ref<BushVisionHandler>> visibleEntities;

    // On a client
    bool isInBush = false;
    bool isRevealed = false;
    bool isLocalHeroOwner = false;
};

} // namespace arena
