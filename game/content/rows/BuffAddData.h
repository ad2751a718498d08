#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// Who gets a buff: the owner of a spell, whoever it affects, or both, the owner first.
enum class SpellBuffAddType { Undefined, Owner, Target, Both };
REFLECT_ENUM(SpellBuffAddType, Undefined, Owner, Target, Both)

/// How a spell grants a buff.
struct BuffAddData {
    int ID = 0;
    int BuffID = 0;
    SpellBuffAddType BuffAddType{};
    float Delay = 0; // seconds

    REFLECT(BuffAddData, ID, BuffID, BuffAddType, Delay)
    static constexpr FieldCheck checks[]{
        {.fields = "BuffID", .linksTo = "BuffDatas", .min = 0},
        {.fields = "BuffAddType", .needed = true},
    };
};

} // namespace game
