#pragma once
#include "engine/data/Reflect.h"

namespace game {

/// What sets a kind of monster apart from others of its level, in percent: 20 is a fifth more.
struct MonsterStatModifier {
    int ID = 0;
    float HealthPoint = 0;
    float AttackDamage = 0;
    float Defend = 0;

    REFLECT(MonsterStatModifier, ID, HealthPoint, AttackDamage, Defend)
};

} // namespace game
