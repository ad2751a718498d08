#include "game/arena/world/map/DeadZoneEntity.h"

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/world/map/DeadZoneVfxHandler.h"
#include "game/arena/world/props/IStaticMapProp.h"
#include "game/core/time/ExtensionTime.h"

#include <algorithm>
#include <utility>

namespace arena {

void DeadZoneEntity::OnCreated() {
    FixedEntity::OnCreated();
    name = "Dead Zone";
}

void DeadZoneEntity::SetActivated(bool value) {
    isActivated = value;
    currentZoneCountTime = 0;
    currentZoneChangeDuration = 0;
    currentSafeZoneSize = 100;
    nextSafeZoneSize = std::max(0.0f, currentSafeZoneSize - sizeDecreasePercent);
    initSafeZoneSize = safeZoneCollider->Size();
}

// Shrinking

void DeadZoneEntity::Refresh(float delta) {
    if (!isActivated) return;
    if (currentState == State::Counting)
        Count(delta);
    else if (currentState == State::SizeChanging)
        Shrink(delta);
    DealDamage(delta);
}

void DeadZoneEntity::Count(float delta) {
    currentZoneCountTime = std::min(currentZoneCountTime + delta, safeZoneCountTime);
    if (currentZoneCountTime < safeZoneCountTime || currentSafeZoneSize == 0) return;
    currentZoneChangeDuration = 0;
    nextSafeZoneSize = std::max(0.0f, currentSafeZoneSize - sizeDecreasePercent);
    currentState = State::SizeChanging;
    ClientRpcChangeToChangeSize(currentSafeZoneSize, nextSafeZoneSize, 0, safeZoneChangeDuration);
}

void DeadZoneEntity::Shrink(float delta) {
    currentZoneChangeDuration = std::min(currentZoneChangeDuration + delta, safeZoneChangeDuration);
    const float progress = StepProgress(currentZoneChangeDuration, safeZoneChangeDuration);
    const float fraction = std::lerp(currentSafeZoneSize, nextSafeZoneSize, progress) / 100;
    safeZoneCollider->SetSize(initSafeZoneSize * glm::vec3(fraction, 1, fraction));
    if (progress < 1) return;

    currentSafeZoneSize = nextSafeZoneSize;
    if (currentSafeZoneSize == 0) Close();
    currentZoneCountTime = 0;
    currentState = State::Counting;
}

void DeadZoneEntity::Close() {
    safeZoneCollider->SetEnabled(false);
    // A box that is switched off reports no exits, so whoever stands on the centre would be safe for ever.
    for (const engine::Ref<engine::Collider>& collider : std::exchange(stayingColliders, {})) {
        if (collider) CountAsOutside(*collider);
    }
}

// Inside and outside

void DeadZoneEntity::OnTriggerEnter(engine::Collider& other) {
    std::erase(stayingColliders, nullptr); // projectiles vanish without an exit
    if (std::count(stayingColliders.begin(), stayingColliders.end(), &other) > 0) return;
    stayingColliders.emplace_back(&other);
    if (const ArenaEntity* entity = ColliderDetector::EntityOf(other)) std::erase(outSideSafeZoneUnits, entity);
}

void DeadZoneEntity::OnTriggerExit(engine::Collider& other) {
    std::erase(stayingColliders, &other);
    CountAsOutside(other);
}

void DeadZoneEntity::CountAsOutside(const engine::Collider& collider) {
    ArenaEntity* entity = ColliderDetector::EntityOf(collider);
    if (!entity || dynamic_cast<IStaticMapProp*>(entity)) return;
    if (std::count(outSideSafeZoneUnits.begin(), outSideSafeZoneUnits.end(), entity) == 0)
        outSideSafeZoneUnits.emplace_back(entity);
}

void DeadZoneEntity::DealDamage(float delta) {
    currentTick = std::max(currentTick - delta, 0.0f);
    if (currentTick > 0) return;
    currentTick = damageTick;
    std::erase(outSideSafeZoneUnits, nullptr);
    for (const engine::Ref<ArenaEntity>& unit : outSideSafeZoneUnits) {
        const IArenaAttackableEntity* fighter = unit ? unit->AsAttackable() : nullptr;
        if (!fighter) continue;
        Post(CoreGameplayEventID::EntityTakeDamage,
             TakeDamageData{
                 .from = this, .target = unit, .damage = std::max(damage, damageShare * fighter->GetMaxHp())});
    }
}

// Telling the clients

void DeadZoneEntity::CheckAndRequestSyncData() {
    ServerRpcRequestSyncData(LocalConnection(), game::ExtensionTime::GetUtcNowTimestamp());
}

void DeadZoneEntity::AnswerSyncData(engine::ConnectionId connection, std::int64_t syncTime) {
    const DeadZoneEntitySyncData data{.currentState = static_cast<int>(currentState),
                                      .currentSize = currentSafeZoneSize,
                                      .nextSize = nextSafeZoneSize,
                                      .currentSizeChangeDuration = currentZoneChangeDuration,
                                      .sizeChangeDuration = safeZoneChangeDuration};
    TargetRpcSyncData(connection, data, syncTime);
}

// The answer is played on the same clock as everything else, so its time on the way needs no allowance.
void DeadZoneEntity::ApplySyncData(std::optional<DeadZoneEntitySyncData> data, std::int64_t) {
    if (!data) return;
    switch (static_cast<State>(data->currentState)) {
    case State::Counting: return ShowSize(data->currentSize);
    case State::SizeChanging:
        return engine::Start(
            AnimateStep(data->currentSize, data->nextSize, data->currentSizeChangeDuration, data->sizeChangeDuration));
    case State::Stopped: return ShowSize(0);
    }
}

void DeadZoneEntity::ShowSize(float size) {
    ++showings;
    if (VfxHandler()) VfxHandler()->SetDeadZone(size);
}

engine::Task<> DeadZoneEntity::AnimateStep(float currentSize, float nextSize, float elapsed, float duration) {
    for (const int showing = ++showings; showing == showings; co_await engine::NextFrame()) {
        elapsed += engine::Time::Delta();
        if (elapsed >= duration) co_return ShowSize(nextSize);
        if (VfxHandler()) VfxHandler()->ShowDeadZone(currentSize, nextSize, elapsed, duration);
    }
}

DeadZoneVfxHandler* DeadZoneEntity::VfxHandler() {
    if (!vfxHandler && model) vfxHandler = model->GetComponent<DeadZoneVfxHandler>();
    return vfxHandler.Get();
}

} // namespace arena
