#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// What all monsters of one level start from.
struct MonsterStrength {
    unsigned Level = 0;
    float HealthPoint = 0;
    float AttackDamage = 0;
    float Defend = 0;

    REFLECT(MonsterStrength, Level, HealthPoint, AttackDamage, Defend)
    static constexpr FieldCheck checks[]{{.fields = "HealthPoint AttackDamage", .needed = true}};
};

} // namespace game
