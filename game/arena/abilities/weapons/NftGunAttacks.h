#pragma once
#include "game/arena/abilities/framework/GroundBuffSpell.h"
#include "game/arena/abilities/weapons/NftAttackSpell.h"
#include "game/arena/abilities/weapons/RangeAttacks.h"

namespace arena {

/// A gun whose ordinary bullets build the stack. The shot at full stack fires special bullets and empties it.
template <class Record>
class NftGunAttackSpell : public NftAttackSpell<GunAttackSpell, Record> {
protected:
    virtual void CreateSpecialBullet(int index, const SpellExecuteData& data) = 0;
    virtual void SpendStack() { this->ResetStack(); }
    virtual void OnCountingHit() { this->AddStack(); }

    void TriggerCast() override {
        GunAttackSpell::TriggerCast();
        if (this->IsStackFull()) SpendStack();
    }

    /// The choice holds for the whole burst, although the stack is gone after its first bullet.
    void LaunchBullets() override {
        if (!this->IsStackFull()) return GunAttackSpell::LaunchBullets();
        engine::Start(
            this->Burst([this](int index, const SpellExecuteData& data) { CreateSpecialBullet(index, data); }));
    }

    void DoActionDamage(const GunAttackSpell::Hit& hit) override {
        GunAttackSpell::DoActionDamage(hit);
        if (!this->LandsOnFighter(hit)) return;
        this->RestartStackTimer();
        OnCountingHit();
    }
};

/// Gains speed with each hit. Its special bullet hits nothing, and leaves a laser that keeps giving a buff to those in
/// it.
class NftPistolAttackSpell : public GroundBuffSpell<NftGunAttackSpell<ScriptableNftPistolAttackSpell>> {
public:
    REFLECT(NftPistolAttackSpell)

protected:
    Modifiers ModifiersPerStack() const override;
    void CreateSpecialBullet(int index, const SpellExecuteData& data) override;
    const std::string& GroundBuffId() const override { return Data().laseBuffId; }
    /// Unlike `ValidateTarget` it accepts who can't be targeted, and has no pass for static props.
    bool TakesGroundBuff(ArenaEntity& entity) const override;

private:
    void CreateLaser(ArenaProjectile& dyingBullet);
};

/// Gains attack speed with each hit. Its special bullets explode, and their recoil throws the shooter back.
class NftUziAttackSpell : public NftGunAttackSpell<ScriptableNftUziAttackSpell> {
public:
    REFLECT(NftUziAttackSpell)

protected:
    Modifiers ModifiersPerStack() const override;
    void OnCountingHit() override;
    void SpendStack() override;
    void CreateSpecialBullet(int index, const SpellExecuteData& data) override;

private:
    void OnSpecialProjectileTriggerHit(ArenaEntity& entity, ArenaProjectile& projectile);
    void ApplySpecialEffect(ArenaEntity& entity, ArenaProjectile& projectile);
    /// Neither crits nor misses, and passives don't hear of it.
    void ApplyAoe(const glm::vec3& center);
};

} // namespace arena
