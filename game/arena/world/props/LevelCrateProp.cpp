/*
 * Gives a prop hit points from its record and breaks it when they reach zero. Damage lowers them
 * through SetCurrentHp, which also tells the clients, and the hit that empties them leads to Die.
 */
#include "game/arena/world/props/LevelCrateProp.h"

#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/content/EntityRecords.h"

namespace arena {

void LevelCrateProp::LoadPropData(const ScriptableBaseMapPropData& data) {
    BaseDynamicProp::LoadPropData(data);
    const auto* crate = dynamic_cast<const CratePropData*>(&data);
    if (!crate) return;
    maxHP = static_cast<float>(crate->maxHP);
    destroyVfxId = crate->destroyVfxId;
    SetCurrentHp(maxHP);
}

void LevelCrateProp::SetCurrentHp(float hp) {
    ClientRpcSetCurrentHp.Everywhere(hp);
}

void LevelCrateProp::DoSetCurrentHp(float hp) {
    currentHP = hp;
    onHpChange.Post();
}

void LevelCrateProp::TakeDamage(ArenaEntity* from, float damage, bool) {
    // The clamp makes the exact test below work: with 30 left, 50 damage gives 0 and not -20. The
    // test also needs SetCurrentHp to have written currentHP here before it returns.
    SetCurrentHp(std::max(0.0f, currentHP - damage));
    if (currentHP == 0) Die(from);
}

void LevelCrateProp::Die(ArenaEntity* suspect) {
    // Switched off before listeners hear of the death.
    if (EntityCollider()) EntityCollider()->SetColliderActive(false);
    onUnitDie.Post(suspect, this);
    Post(CoreGameplayEventID::ShowGameVfx, ShowVfxData{.vfxId = destroyVfxId, .position = Position()});
}

void LevelCrateProp::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncCrateData(connection, LevelCratePropSyncData{CreatePropSyncData(), maxHP, currentHP});
}

void LevelCrateProp::ReceiveCrateData(std::optional<LevelCratePropSyncData> data) {
    if (!data) return;
    ApplySyncPropData(*data);
    maxHP = data->maxHP;
    // Writes the value on this client alone, where SetCurrentHp would send it. It follows maxHP,
    // so that a listener of onHpChange reads a matching pair.
    DoSetCurrentHp(data->currentHP);
}

} // namespace arena
