#pragma once
#include "game/arena/abilities/framework/TimedSpell.h"

#include <algorithm>
#include <map>
#include <memory>
#include <utility>

namespace arena {

class RangeAttackSpell;

/// A normal attack never channels.
struct NormalAttackSpellState {
    enum : int { Neutral = 0, Idle = 101, Casting, Channeling, Cooldown };
};

/// Base of what a weapon does: a cast and a cooldown, both shortened by the owner's attack speed. Without a direction
/// it aims at the nearest target in sight.
class BaseArenaNormalAttackSpell : public TimedSpell {
public:
    using Hit = std::optional<TakeDamageData>; // none for an entity that can't take damage
    using Hits = std::vector<Hit>;

    // On the server, just before the damage is posted.
    engine::Event<const TakeDamageData&> onSingleGiveDamage;
    engine::Event<const Hits&> onMultiGiveDamage;

    int CurrentChannelTime() const override { return 0; }
    int GetCooldown() const override { return ComputeCooldown(CharacterStatType::AtkSpeed); }
    bool CanCast() const override { return CurrentState() == NormalAttackSpellState::Idle; }
    bool CanCancel() const override { return CurrentState() == NormalAttackSpellState::Casting; }
    void SetCooldown(int value, bool silentSet) override { currentCooldown = value; }

    void LoadSpellData(const ScriptableBaseSpellData& data) override;
    void Execute(const glm::vec3& direction, ArenaEntity* target) override;
    void ChangeState(int nextState) override;
    /// Ends a cast at once, without its strike. In any other state it does nothing.
    void Cancel() override;
    void Interrupt() override;
    void Refresh(float delta) override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) override;
    virtual void ChangeToCasting();
    virtual void FaceToTarget();
    /// Plays it at the owner's attack speed.
    void PlayAnimation(const std::string& trigger) override;
    void CastingUpdate(float delta) override;
    void FinishCast() override;
    virtual int StateAfterCast() const { return NormalAttackSpellState::Cooldown; }
    virtual void ChangeToCooldown() { SetCooldown(std::max(GetCooldown() - TakeOverdue(), 0), true); }
    virtual void CooldownUpdate(float delta);

    virtual float GetAttackDamage() const { return RawDamage(); }
    virtual Hit CreateTakeDamageData(ArenaEntity& entity) const { return RollHit(entity, GetAttackDamage()); }
    /// Draws the crit, then the evasion, and takes off the entity's defence.
    Hit RollHit(ArenaEntity& entity, float rawDamage) const;
    virtual bool RollCrit() const;
    /// It wasn't evaded, and its target is no static prop. Only such hits carry debuffs and build stacks.
    static bool LandsOnFighter(const Hit& hit);
    void RaiseSingleGiveDamage(const TakeDamageData& hit) const { onSingleGiveDamage.Post(hit); }
    void RaiseMultiGiveDamage(const Hits& hits) const { onMultiGiveDamage.Post(hits); }
    void ShowBulletBar(bool isShown, RangeAttackSpell* spell) const;

    /// The milliseconds of this frame that were left when a phase ended. The next phase has them, or what is a third
    /// faster would end a few frames late each time.
    int TakeOverdue() { return std::exchange(overdue, 0); }
    int overdue = 0;

    /// Keeps the record in `rangeExecuteDatas` until the projectile dies.
    void Remember(ArenaProjectile& projectile, std::shared_ptr<SpellExecuteData> data);
    virtual void OnProjectileDie(ArenaProjectile& projectile) { rangeExecuteDatas.erase(&projectile); }
    /// Null when the projectile has died or its record is of another class.
    template <class T = SpellExecuteData>
    const T* ExecuteDataOf(const ArenaProjectile& projectile) const {
        const auto found = rangeExecuteDatas.find(&projectile);
        return found == rangeExecuteDatas.end() ? nullptr : dynamic_cast<const T*>(found->second.get());
    }

private:
    std::map<const ArenaProjectile*, std::shared_ptr<SpellExecuteData>> rangeExecuteDatas;
};

} // namespace arena
