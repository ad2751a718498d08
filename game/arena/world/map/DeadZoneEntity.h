#pragma once
#include "engine/physics/CollisionListener.h"
#include "game/arena/world/props/FixedEntity.h"

namespace engine {
class BoxCollider;
}

namespace arena {

class DeadZoneVfxHandler;

/// Sizes are percent of the box at activation, times are seconds.
struct DeadZoneEntitySyncData {
    int currentState = 0;
    float currentSize = 0;
    float nextSize = 0;
    float currentSizeChangeDuration = 0;
    float sizeChangeDuration = 0;
    REFLECT(DeadZoneEntitySyncData, currentState, currentSize, nextSize, currentSizeChangeDuration, sizeChangeDuration)
};

/// The safe zone: a trigger box on this object that waits and shrinks in turns until nothing is left of it. Whoever has
/// left the box is hurt, props excepted. Clients are told of each step and animate it by themselves.
class DeadZoneEntity : public FixedEntity, public engine::CollisionListener {
public:
    enum class State { Counting, SizeChanging, Stopped };

    float damageTick = 0.5f;          // seconds between two rounds of damage
    float damage = 100;               // of one round, at least
    float damageShare = 0.05f;        // of full health, in one round: veterans don't last longer in the mist
    float safeZoneCountTime = 10;     // seconds before each step
    float sizeDecreasePercent = 10;   // of the first size, in each step
    float safeZoneChangeDuration = 0; // seconds that a step takes
    engine::Ref<engine::BoxCollider> safeZoneCollider;
    REFLECT_DERIVED(DeadZoneEntity, FixedEntity, damageTick, damage, damageShare, safeZoneCountTime,
                    sizeDecreasePercent, safeZoneChangeDuration, safeZoneCollider, model)

    /// On the server. Either way the timers start anew, and the box's present size becomes 100 %.
    void SetActivated(bool value) override;
    void Refresh(float delta) override;

    void OnCreated() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

protected:
    void CheckAndRequestSyncData() override;

private:
    // The server
    void Count(float delta);
    void Shrink(float delta);
    void Close();
    void DealDamage(float delta);
    void CountAsOutside(const engine::Collider& collider);
    void AnswerSyncData(engine::ConnectionId connection, std::int64_t syncTime);

    // Clients
    void ApplySyncData(std::optional<DeadZoneEntitySyncData> data, std::int64_t syncTime);
    void ShowSize(float size);
    engine::Task<> AnimateStep(float currentSize, float nextSize, float elapsed, float duration);
    DeadZoneVfxHandler* VfxHandler();

    State currentState = State::Counting;
    float currentZoneCountTime = 0;
    float currentZoneChangeDuration = 0;
    float currentSafeZoneSize = 100; // percent; where the running step began
    float nextSafeZoneSize = 0;
    glm::vec3 initSafeZoneSize{0};
    std::vector<engine::Ref<ArenaEntity>> outSideSafeZoneUnits;
    std::vector<engine::Ref<engine::Collider>> stayingColliders;
    float currentTick = 0; // seconds to the next round of damage

    engine::Ref<DeadZoneVfxHandler> vfxHandler;
    int showings = 0; // an animation ends when a newer step or size is shown

    engine::ToServer<&DeadZoneEntity::AnswerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&DeadZoneEntity::ApplySyncData> TargetRpcSyncData{this};
    engine::ToObservers<&DeadZoneEntity::AnimateStep> ClientRpcChangeToChangeSize{this};
};

} // namespace arena
