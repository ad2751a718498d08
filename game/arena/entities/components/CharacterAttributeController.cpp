/*
 * Keeps a character's hit points and shield on the server and copies them to clients. A set on the
 * server is bounded, stored, announced and then sent; clients store and announce it through the
 * same `DoSetCurrentHp` and `DoSetCurrentVirtualHp`. A client that starts asks for the current
 * pair, while bullet bonuses are stored and announced without being sent.
 */
#include "game/arena/entities/components/CharacterAttributeController.h"

#include "game/arena/entities/components/CharacterStats.h"

#include <algorithm>

namespace arena {

void CharacterAttributeController::Initialize(CharacterStatsController& stats) {
    if (!IsServer()) return;
    // Has to come before the set, which reads its upper bound from here. Stats without an HP entry
    // would give 0 hit points.
    characterStats = &stats;
    SetCurrentHp(stats.GetStatTotal(CharacterStatType::HP));
}

void CharacterAttributeController::SetCurrentHp(float newHp) {
    if (!IsServer()) return DoSetCurrentHp(newHp);
    DoSetCurrentHp(std::clamp(newHp, 0.0f, characterStats->GetStatTotal(CharacterStatType::HP)));
    // Sends the stored value, not the argument: with an HP stat of 100, a set of 130 stores and
    // sends 100, and -5 becomes 0.
    ClientRpcSetCurrentHp(currentHP);
}

void CharacterAttributeController::SetCurrentVirtualHp(float newHp) {
    if (!IsServer()) return DoSetCurrentVirtualHp(newHp);
    DoSetCurrentVirtualHp(std::max(newHp, 0.0f));
    ClientRpcSetCurrentVirtualHp(currentVirtualHP);
}

void CharacterAttributeController::DoSetCurrentHp(float newHp) {
    currentHP = newHp;
    onCurrentHpChanged.Post(newHp);
}

void CharacterAttributeController::DoSetCurrentVirtualHp(float newHp) {
    currentVirtualHP = newHp;
    onCurrentVirtualHpChanged.Post(newHp);
}

void CharacterAttributeController::SetFlatBulletCountBonus(int value) {
    flatBulletCountBonus = value;
    onFlatBulletCountBonusChanged.Post(static_cast<float>(value));
}

void CharacterAttributeController::SetPercentBulletCountBonus(int value) {
    percentBulletCountBonus = static_cast<float>(value);
    onPercentBulletCountBonusChanged.Post(percentBulletCountBonus);
}

void CharacterAttributeController::OnClientStarted() {
    ServerRpcRequestSync(LocalConnection());
}

void CharacterAttributeController::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncData(connection, AttributeSyncBaseData{currentHP, currentVirtualHP});
}

void CharacterAttributeController::DoSyncData(std::optional<AttributeSyncBaseData> data) {
    if (!data) return;
    DoSetCurrentHp(data->currentHp);
    DoSetCurrentVirtualHp(data->currentVirtualHp);
}

} // namespace arena
