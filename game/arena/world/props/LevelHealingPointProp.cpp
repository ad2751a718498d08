/*
 * Runs a healing point as a cycle of two states. While it isn't ready, Refresh adds up time until
 * the cooldown has passed; while it is ready, time stands still and the first visitor who can be
 * healed uses it up. The heal and its effect are posted as events, and each change of state is
 * sent to clients so that they can switch the model's effect.
 */
#include "game/arena/world/props/LevelHealingPointProp.h"

#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/entities/content/EntityRecords.h"

namespace arena {

void LevelHealingPointProp::LoadPropData(const ScriptableBaseMapPropData& data) {
    BaseDynamicProp::LoadPropData(data);
    const auto* point = dynamic_cast<const HealingPointPropData*>(&data);
    if (!point) return;
    currentCooldown = 0;
    // The point starts empty, so a full cooldown passes before the first heal.
    isHealingReady = false;
    cooldown = point->cooldownTime;
    healingPercent = point->hpHealingPercent;
    healingPointTriggerVfxId = point->healingTriggerVfxId;
}

void LevelHealingPointProp::Refresh(float delta) {
    if (!isActivated || isHealingReady) return;
    currentCooldown += delta;
    if (currentCooldown < cooldown) return;
    isHealingReady = true;
    // Time beyond the cooldown is dropped: with a cooldown of 5, a step from 4.9 to 5.1 makes it
    // ready, and the next count begins at 0.
    currentCooldown = 0;
    ShowHealingStatus();
}

void LevelHealingPointProp::OnDetectTriggerStay(engine::Collider& other, ColliderDetector&) {
    if (!isHealingReady) return;
    ArenaEntity* visitor = ColliderDetector::EntityOf(other);
    const IArenaAttackableEntity* target = visitor ? visitor->AsAttackable() : nullptr;
    if (!target || !target->CanTakeHeal()) return;

    // Cleared before the heal is posted, so a second visitor in the trigger fails the check at the
    // top and must wait for the next cycle.
    isHealingReady = false;
    ShowHealingStatus();
    // The percentage is of the maximum and not of the missing hit points: 2000 at 15 percent gives
    // 300, which the target may then amplify.
    const float amount = target->AmplifyHeal(target->GetMaxHp() * healingPercent / 100);
    Post(CoreGameplayEventID::EntityTakeHeal, TakeHealData{.from = this, .target = visitor, .healAmount = amount});
    Post(CoreGameplayEventID::ShowGameVfx, ShowVfxData{.vfxId = healingPointTriggerVfxId, .position = Position()});
}

void LevelHealingPointProp::ShowHealingStatus() {
    if (IsServer()) ClientRpcSyncHealingStatus(isHealingReady);
}

void LevelHealingPointProp::DoShowHealingStatus(bool isReady) {
    if (healingOnVfx) healingOnVfx->SetActive(isReady);
}

void LevelHealingPointProp::ServerSyncData(engine::ConnectionId connection) {
    if (!PropData()) return;
    TargetRpcSyncHealingPointData(connection, LevelHealingPointPropSyncData{CreatePropSyncData(), isHealingReady});
}

void LevelHealingPointProp::ReceiveHealingPointData(std::optional<LevelHealingPointPropSyncData> data) {
    if (!data) return;
    ApplySyncPropData(*data);
    // Only the effect is switched; the client's own isHealingReady isn't set from the answer.
    DoShowHealingStatus(data->isHealingReady);
}

} // namespace arena
