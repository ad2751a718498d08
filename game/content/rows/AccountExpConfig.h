#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// What an account needs to reach one level.
struct AccountExpConfig {
    int Level = 0;
    int Exp = 0; // from the level below

    REFLECT(AccountExpConfig, Level, Exp)
    static constexpr FieldCheck checks[]{{.fields = "Level Exp", .needed = true}};
};

} // namespace game
