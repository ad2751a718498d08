#pragma once
#include "engine/core/Destroyable.h"

namespace game {

class AttackableUnit;
class SpellProjectile;

enum class SpellActionType { Damage = 1, Heal = 2 };

/// What a request did to one target, as its callback hears it.
struct SpellActionCallbackParameters {
    engine::Ref<AttackableUnit> Owner{};
    engine::Ref<AttackableUnit> Target{};
    engine::Ref<SpellProjectile> Projectile{};
};

struct SpellDamageActionCallbackParameters : SpellActionCallbackParameters {
    static constexpr SpellActionType ActionType = SpellActionType::Damage;

    float DamageDealt = 0; // at least 1, also when the hit missed or was blocked
    bool IsCrit = false;
    bool IsMissed = false;
    bool IsBlocked = false;
};

struct SpellHealActionCallbackParameters : SpellActionCallbackParameters {
    static constexpr SpellActionType ActionType = SpellActionType::Heal;

    float HealAmount = 0; // after the target's healing modifier
};

} // namespace game
