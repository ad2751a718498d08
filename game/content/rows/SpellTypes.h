#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Flags.h"

#include <cstdint>

namespace game {

// What the fields of a spell row choose from.

enum class SpellType { Undefined, Active, Passive };
REFLECT_ENUM(SpellType, Undefined, Active, Passive)

enum class SpellSlotType : std::uint8_t { PassiveSlot = 0, ActiveSlot = 64, NormalAttackSlot = 255 };
REFLECT_ENUM(SpellSlotType, PassiveSlot, ActiveSlot, NormalAttackSlot)

/// How a cast finds its target and place.
enum class CastingType { Self = 1, Target = 2, Location = 4, SelfDirection = 8, AOE = 16 };
REFLECT_ENUM(CastingType, Self, Target, Location, SelfDirection, AOE)
template <>
inline constexpr bool isFlags<CastingType> = true;

/// What a spell does to those it affects, in the order Damage, Heal, Buff, Custom.
enum class SpellActionFlag { Custom = 1, Buff = 2, Damage = 4, Heal = 8 };
REFLECT_ENUM(SpellActionFlag, Custom, Buff, Damage, Heal)
template <>
inline constexpr bool isFlags<SpellActionFlag> = true;

/// The moments at which a spell affects somebody.
enum class ApplyEffectType {
    None = 0,
    OnCast = 1,
    OnAOE = 2, // whenever an area is applied
    OnProjectileReached = 4,
    OnProjectileHit = 8,
    OnStartDashing = 16,
    OnDashing = 32,
    OnStopDashing = 64,
    OnStartChannel = 128,
    OnFinishChannel = 256,
    OnChannel = 1024,
    OnStartCast = 2048,
    OnEndCast = 4096,
};
REFLECT_ENUM(ApplyEffectType, None, OnCast, OnAOE, OnProjectileReached, OnProjectileHit, OnStartDashing, OnDashing,
             OnStopDashing, OnStartChannel, OnFinishChannel, OnChannel, OnStartCast, OnEndCast)
template <>
inline constexpr bool isFlags<ApplyEffectType> = true;

/// The moments at which a spell's area is applied.
enum class SpellAOEApplyType {
    None = 0,
    OnProjectileHit = 2,
    OnProjectileReachTarget = 4,
    OnStartCast = 8,
    OnCasting = 16,
    OnStartChanneling = 32,
    OnChanneling = 64,
    WhileDashing = 128,
    OnStopDashing = 256,
};
REFLECT_ENUM(SpellAOEApplyType, None, OnProjectileHit, OnProjectileReachTarget, OnStartCast, OnCasting,
             OnStartChanneling, OnChanneling, WhileDashing, OnStopDashing)
template <>
inline constexpr bool isFlags<SpellAOEApplyType> = true;

enum class SpellAoeType { None = 0, AoeCircle = 2, AoeCone = 3, AoeRect = 4 };
REFLECT_ENUM(SpellAoeType, None, AoeCircle, AoeCone, AoeRect)

} // namespace game
