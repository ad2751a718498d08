/*
 * Declares a prop with hit points that attacks can aim at and destroy. Whether it is dead, can be
 * damaged or can die all follows from currentHP, so there is no separate flag to keep in step.
 * Changes reach clients one by one through a network call, and a late joiner gets both hit point
 * values together with the common prop data.
 */
#pragma once
#include "game/arena/world/props/BaseDynamicProp.h"

namespace arena {

// Adds the maximum as well, since a client doesn't run LoadPropData and can't take it from there.
struct LevelCratePropSyncData : BaseDynamicPropSyncData {
    float maxHP = 0;
    float currentHP = 0;
    REFLECT_DERIVED(LevelCratePropSyncData, BaseDynamicPropSyncData, maxHP, currentHP)
};

/// A prop that attacks break. It never heals, and of its three events it raises only `onUnitDie`.
class LevelCrateProp : public BaseDynamicProp, public IArenaAttackableEntity {
public:
    REFLECT_DERIVED(LevelCrateProp, BaseDynamicProp)

    engine::Event<> onHpChange; // on the server and on clients

    float MaxHP() const { return maxHP; }
    float CurrentHP() const { return currentHP; }
    // Stores the value as given; TakeDamage does the clamping at zero.
    void SetCurrentHp(float hp);

    bool CanBeTargeted() const override { return true; }
    // Also true before the record or the server's answer has come, because hit points start at 0.
    // Until then CanTakeDamage and CanDie are false.
    bool IsDead() const override { return currentHP <= 0; }
    engine::Task<bool> IsDeadAsync() override { co_return IsDead(); }
    bool CanTakeDamage() const override { return !IsDead(); }
    bool CanTakeHeal() const override { return false; }
    bool CanDie() const override { return !IsDead(); }
    // Damage arrives in full: 40 in gives 40 out.
    float ReduceDamage(float inputDamage) const override { return inputDamage; }
    float AmplifyHeal(float inputHeal) const override { return inputHeal; }
    bool EvadeHit() const override { return false; }
    float GetMaxHp() const override { return maxHP; }
    float GetCurrentHp() const override { return currentHP; }
    float GetAttackDamage() const override { return 0; }

    void TakeDamage(ArenaEntity* from, float damage, bool shouldReveal) override;
    void TakeHeal(ArenaEntity* from, float heal) override {}
    void Die(ArenaEntity* suspect) override;

protected:
    void LoadPropData(const ScriptableBaseMapPropData& data) override;
    // Replaces the base answer, so that a joiner gets one struct with everything in it.
    void ServerSyncData(engine::ConnectionId connection) override;

private:
    void ReceiveCrateData(std::optional<LevelCratePropSyncData> data);
    void DoSetCurrentHp(float hp);

    float maxHP = 0;
    float currentHP = 0;
    // Filled from the record in LoadPropData and not part of the sync data.
    std::string destroyVfxId;

    engine::ToOne<&LevelCrateProp::ReceiveCrateData> TargetRpcSyncCrateData{this};
    engine::ToObservers<&LevelCrateProp::DoSetCurrentHp> ClientRpcSetCurrentHp{this};
};

} // namespace arena
