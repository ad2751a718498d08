/*
 * A table row that gives an attack type its name and icon; its checks demand all three fields.
 */
#pragma once
#include "game/content/AttackType.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// How screens show an attack type.
struct AttackTypeData {
    // The member hides the enum of the same name, so the type needs its `game::`.
    game::AttackType AttackType{};
    std::string Name;
    std::string IconPath;

    REFLECT(AttackTypeData, AttackType, Name, IconPath)
    static constexpr FieldCheck checks[]{
        {.fields = "AttackType Name IconPath", .needed = true},
        {.fields = "IconPath", .assetIn = ""},
    };
};

} // namespace game
