/*
 * Decides on the server who can see an entity that stands in a bush, and mirrors the result to
 * clients. A trigger sphere around the owner reports colliders; when one belongs to another entity
 * with a handler, the owner's id goes into that handler's `visibleEntityIds`, so the list tells
 * who sees an entity, while `visibleEntities` remembers whom it sees. Changes to bush count,
 * reveal or ids go out through `SyncVision` and reach clients in `ApplySyncData`. Separately, the
 * local hero's handler fades the bushes among `stayingColliders`.
 */
#include "game/arena/entities/components/BushVisionHandler.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/PhysicsBody.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/world/props/GrassBushProp.h"

#include <algorithm>

namespace arena {
namespace {

void FadeBush(const engine::Collider& other, bool isFaded) {
    auto* bush = other.GetObject().tag == Const::BUSH_OBJECT_TAG ? other.GetComponent<GrassBushProp>() : nullptr;
    if (!bush) return;
    isFaded ? bush->ReduceVisible() : bush->RestoreVisible();
}

} // namespace

void BushVisionDetector::SetUp(float size) {
    GetObject().SetLayer(engine::Layers::Find(Const::COLLISION_DETECTOR_LAYER));
    GetObject().GetOrAddComponent<engine::PhysicsBody>();
    auto& sphere = GetObject().GetOrAddComponent<engine::SphereCollider>();
    sphere.SetTrigger(true);
    sphere.SetRadius(size);
    sphere.SetCenter(glm::vec3(0));
}

void BushVisionHandler::OnCreated() {
    ownerEntity = GetComponent<ArenaEntity>();
    Listen(CoreGameplayEventID::OnSetLocalHero, this, &BushVisionHandler::OnSetLocalHero);
}

void BushVisionHandler::OnSetLocalHero(ArenaHero* hero) {
    const bool isLocal = hero && hero == OwnerEntity();
    // An unchanged answer stops here, so bushes that are already faded are not faded a second
    // time. A null hero counts as not local and restores them.
    if (isLocal == isLocalHeroOwner) return;
    // The sight sphere may have reached bushes before the client knew its hero.
    isLocalHeroOwner = isLocal;
    for (const engine::Ref<engine::Collider>& collider : stayingColliders) {
        if (collider) FadeBush(*collider, isLocal);
    }
}

// Hiding

bool BushVisionHandler::IsInBush() const {
    return numberOfBush > 0 || isInBush;
}

bool BushVisionHandler::IsRevealed() const {
    return revealTimeOut > 0 || isRevealed;
}

// Outside a bush everybody sees the entity; inside, it takes a reveal or the viewer's id in the
// list.
bool BushVisionHandler::CanBeSeen(const ArenaEntity& viewer) const {
    return !IsInBush() || IsRevealed() || std::ranges::count(visibleEntityIds, viewer.ID()) > 0;
}

// Bushes are counted because they may overlap: entering two and leaving one gives 1, 2, 1, and the
// entity stays hidden.
void BushVisionHandler::EnterBush() {
    if (!IsServer() || isDisable) return;
    ++numberOfBush;
    SyncVision();
}

void BushVisionHandler::ExitBush() {
    if (!IsServer() || isDisable) return;
    --numberOfBush;
    SyncVision();
    // Leaving one of several bushes keeps the sight. The list holds just those entities that were
    // met while `canDetectOtherEntity` was set.
    if (numberOfBush < 1) ClearVisibleEntities();
}

void BushVisionHandler::TemporaryRevealedAll(float time) {
    // With 2 s left, a call with 3 sets 3 and a call with 1 is ignored, as are zero and negative
    // times.
    if (!IsServer() || time <= revealTimeOut) return;
    revealTimeOut = time;
    SyncVision();
}

void BushVisionHandler::OnFrame() {
    if (revealTimeOut == 0 || isDisable) return;
    // The clamp makes the end exactly 0, which both comparisons rely on: 0.01 s left and a frame
    // of 0.02 s give 0, not -0.01, and the clients are told once.
    revealTimeOut = std::max(0.0f, revealTimeOut - engine::Time::Delta());
    if (revealTimeOut == 0 && IsServer()) SyncVision();
}

void BushVisionHandler::AddEntityCanSee(int id) {
    if (!IsServer() || std::ranges::count(visibleEntityIds, id) > 0) return;
    visibleEntityIds.push_back(id);
    SyncVision();
}

void BushVisionHandler::RemoveEntityCanSee(int id) {
    if (IsServer() && std::erase(visibleEntityIds, id) > 0) SyncVision();
}

// Seeing

void BushVisionHandler::SetUpBushVision(float range) {
    // The child and its two subscriptions are made once and later calls just change the range;
    // subscribing again would handle each contact twice.
    if (!bushVisionDetector) {
        auto& object = engine::SceneObject::Create("Bush Vision Detector", {.parent = &GetObject()});
        bushVisionDetector = &object.AddComponent<BushVisionDetector>();
        bushVisionDetector->onTriggerEnter.Add(this, &BushVisionHandler::OnSightEnter);
        bushVisionDetector->onTriggerExit.Add(this, &BushVisionHandler::OnSightExit);
    }
    bushVisionDetector->SetUp(range);
}

bool BushVisionHandler::IsOwnerDead() const {
    const auto* character = GetComponent<ArenaCharacter>();
    return character && character->IsDead();
}

BushVisionHandler* BushVisionHandler::OtherHandlerOf(engine::Collider& other) const {
    const ArenaEntity* entity = ColliderDetector::EntityOf(other);
    return entity && entity != OwnerEntity() ? entity->BushVision() : nullptr;
}

void BushVisionHandler::OnSightEnter(engine::Collider& other) {
    if (IsOwnerDead() || std::count(stayingColliders.begin(), stayingColliders.end(), &other) > 0) return;
    std::erase(stayingColliders, nullptr); // projectiles vanish without an exit
    stayingColliders.emplace_back(&other);
    if (isLocalHeroOwner) FadeBush(other, true);
    if (!IsServer()) return;

    BushVisionHandler* seen = OtherHandlerOf(other);
    if (!seen) return;
    if (canDetectOtherEntity) {
        // Erasing first keeps a single entry for an entity that is met through several colliders
        // or comes back.
        std::erase(visibleEntities, seen);
        visibleEntities.emplace_back(seen);
    }
    seen->AddEntityCanSee(ownerEntity->ID());
}

void BushVisionHandler::OnSightExit(engine::Collider& other) {
    // After death the list is left as it is, so that `Clear` can still undo these contacts.
    if (IsOwnerDead()) return;
    std::erase(stayingColliders, &other);
    LoseSightOf(other);
}

void BushVisionHandler::LoseSightOf(engine::Collider& other) {
    if (isLocalHeroOwner) FadeBush(other, false);
    if (!IsServer()) return;
    if (BushVisionHandler* seen = OtherHandlerOf(other)) seen->RemoveEntityCanSee(ownerEntity->ID());
}

void BushVisionHandler::ClearVisibleEntities() {
    // The list is emptied before the loop, so nothing called from inside can change what is being
    // walked.
    for (const engine::Ref<BushVisionHandler>& seen : std::exchange(visibleEntities, {})) {
        if (seen) seen->RemoveEntityCanSee(ownerEntity->ID());
    }
}

void BushVisionHandler::Clear() {
    if (!IsServer()) return;
    ClearVisibleEntities();
    DoClear();
    ObserverRpcClear();
}

void BushVisionHandler::DoClear() {
    for (const engine::Ref<engine::Collider>& collider : std::exchange(stayingColliders, {})) {
        if (collider) LoseSightOf(*collider);
    }
}

// Telling the clients

BushVisionSyncData BushVisionHandler::CreateSyncData() const {
    return {.isInBush = IsInBush(), .isTemporaryReveal = IsRevealed(), .entityIdCanSee = visibleEntityIds};
}

void BushVisionHandler::SyncVision() {
    if (IsServer()) ObserverRpcSyncVisionData(CreateSyncData());
    if (IsClient()) ServerRpcSyncVision(LocalConnection());
}

void BushVisionHandler::ServerSyncVision(engine::ConnectionId connection) {
    TargetRpcSyncVision(connection, CreateSyncData());
}

void BushVisionHandler::ApplySyncData(std::optional<BushVisionSyncData> data) {
    if (!data) return;
    isInBush = data->isInBush;
    isRevealed = data->isTemporaryReveal;
    // Both flags are new at this point but the id list is still the old one; `CanBeSeen` is up to
    // date from the event below on.
    onRevealChanged.Post(isRevealed);
    visibleEntityIds = std::move(data->entityIdCanSee);
    Post(CoreGameplayEventID::EntityBushVisionChange, this);
}

} // namespace arena
