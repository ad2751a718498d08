#pragma once
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// What rows with a model have in common: names for its four plain movements, which text tables may fill in. Models say
/// themselves how they move, so nothing plays these.
struct ObjectData {
    std::string IdleAnimation;
    std::string RunAnimation;
    std::string DieAnimation;
    std::string StunAnimation;

    REFLECT(ObjectData, IdleAnimation, RunAnimation, DieAnimation, StunAnimation)

    /// Each kind of row names its own.
    std::string GetModelName() const { return ""; }
};

} // namespace game
