#pragma once

namespace arena {

class IArenaAttackableEntity;

/// How raw amounts become damage and healing. Both are 0 without a target.
struct GameLogic {
    /// A crit deals `critDamageRate` times the damage; then the target's defence is taken off, down to 0.
    static float GetTakeDamageHp(const IArenaAttackableEntity* target, float finalDamage, float critDamageRate,
                                 bool isCritHit);
    /// `maxHpPercentHealAmount` is a fraction. The target amplifies all but the true amount.
    static float GetHealingHp(const IArenaAttackableEntity* target, float flatHealAmount, float maxHpPercentHealAmount,
                              float trueHealAmount);
};

} // namespace arena
