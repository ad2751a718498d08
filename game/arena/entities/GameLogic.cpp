/*
 * Computes final damage and healing from raw amounts, leaving defence and amplification to the
 * target.
 */
#include "game/arena/entities/GameLogic.h"

#include "game/arena/entities/ArenaEntity.h"

#include <algorithm>

namespace arena {

float GameLogic::GetTakeDamageHp(const IArenaAttackableEntity* target, float finalDamage, float critDamageRate,
                                 bool isCritHit) {
    if (!target) return 0;
    const float damage = isCritHit ? finalDamage * critDamageRate : finalDamage;
    // A damage of 100 with a crit rate of 1.5 is reduced from 150.
    return std::max(target->ReduceDamage(damage), 0.0f);
}

float GameLogic::GetHealingHp(const IArenaAttackableEntity* target, float flatHealAmount, float maxHpPercentHealAmount,
                              float trueHealAmount) {
    if (!target) return 0;
    // With 1000 maximum health, 0.1 and a flat 50, the target amplifies 150.
    return target->AmplifyHeal(target->GetMaxHp() * maxHpPercentHealAmount + flatHealAmount) + trueHealAmount;
}

} // namespace arena
