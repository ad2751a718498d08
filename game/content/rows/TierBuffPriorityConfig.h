#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// How often power-ups of one tier are offered.
struct TierBuffPriorityConfig {
    int Tier = 0;
    float Priority = 0; // against that of the others

    REFLECT(TierBuffPriorityConfig, Tier, Priority)
    static constexpr FieldCheck checks[]{{.fields = "Priority", .needed = true}};
};

} // namespace game
