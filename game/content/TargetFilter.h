/*
 * Defines a set of target kinds as bits that can be combined, and makes it known to reflection and
 * to the flag helpers.
 */
#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Flags.h"

#include <cstdint>

namespace game {

/// Which units something may affect, seen from its caster.
enum class TargetFilter : std::int32_t {
    AffectSelfOnly = 1,
    AffectTeammate = 2,
    OppositeTeam = 4,
    AffectNormalMonster = 8,
    AffectEliteMonster = 16,
    AffectNeutral = 32,
    AffectDead = 64,
    // Combined values share bits with the single ones: `Monster` is 8 + 16 = 24.
    Monster = AffectNormalMonster | AffectEliteMonster,
    Enemy = OppositeTeam | Monster,
};
REFLECT_ENUM(TargetFilter, AffectSelfOnly, AffectTeammate, OppositeTeam, AffectNormalMonster, AffectEliteMonster,
             AffectNeutral, AffectDead, Monster, Enemy)
template <>
inline constexpr bool isFlags<TargetFilter> = true;

} // namespace game
