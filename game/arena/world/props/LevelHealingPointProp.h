#pragma once
#include "game/arena/world/props/BaseDynamicProp.h"

namespace arena {

struct LevelHealingPointPropSyncData : BaseDynamicPropSyncData {
    bool isHealingReady = false;
    REFLECT_DERIVED(LevelHealingPointPropSyncData, BaseDynamicPropSyncData, isHealingReady)
};

/// Once its cooldown is over it heals the first fighter who stands in it, even an unhurt one, and cools down again.
/// Its detector must be a `ColliderDetectorWithStay`.
class LevelHealingPointProp : public BaseDynamicProp {
public:
    engine::Ref<engine::SceneObject> healingOnVfx; // clients show it while the point is ready
    REFLECT_DERIVED(LevelHealingPointProp, BaseDynamicProp, healingOnVfx)

    void Refresh(float delta) override;

protected:
    void LoadPropData(const ScriptableBaseMapPropData& data) override;
    void OnDetectTriggerStay(engine::Collider& other, ColliderDetector& detector) override;
    void ServerSyncData(engine::ConnectionId connection) override;

private:
    void ShowHealingStatus();
    void ReceiveHealingPointData(std::optional<LevelHealingPointPropSyncData> data);
    void DoShowHealingStatus(bool isReady);

    float cooldown = 0;        // seconds
    float currentCooldown = 0; // seconds that have passed of it
    float healingPercent = 0;  // of the healed fighter's maximum
    bool isHealingReady = false;
    std::string healingPointTriggerVfxId;

    engine::ToOne<&LevelHealingPointProp::ReceiveHealingPointData> TargetRpcSyncHealingPointData{this};
    engine::ToObservers<&LevelHealingPointProp::DoShowHealingStatus> ClientRpcSyncHealingStatus{this};
};

} // namespace arena
