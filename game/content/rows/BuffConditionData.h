#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

enum class BuffConditionType {
    Always,
    Hp,
    MaxHp,
    Bullet,
    MaxBullet,
    IsCombat,
    Buff,
    BuffType,
    BuffLevel,
    IsMove,
    EnemyInRange,
    IsCharging,
    IsPlayer,
    IsMonsterType,
};
REFLECT_ENUM(BuffConditionType, Always, Hp, MaxHp, Bullet, MaxBullet, IsCombat, Buff, BuffType, BuffLevel, IsMove,
             EnemyInRange, IsCharging, IsPlayer, IsMonsterType)

/// What must hold for a buff to take hold, fire or end. `ScriptName` names the class that looks; the type only helps
/// designers.
struct BuffConditionData {
    int ID = 0;
    BuffConditionType Type{};
    float Cookie1 = 0;
    float Cookie2 = 0;
    float Cookie3 = 0;
    std::string ScriptName;

    REFLECT(BuffConditionData, ID, Type, Cookie1, Cookie2, Cookie3, ScriptName)
    static constexpr FieldCheck checks[]{{.fields = "ScriptName", .needed = true, .script = ScriptKind::BuffCondition}};
};

} // namespace game
