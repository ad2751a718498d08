#pragma once
#include "engine/data/Vectors.h"

#include <variant>

// What a player's hands ask for. Directions are those of a stick: x right, y ahead, at most 1 long.

namespace arena {

struct MoveInputData {
    bool isPressing = false;
    glm::vec2 inputDirection{0};
    REFLECT(MoveInputData, isPressing, inputDirection)
};

struct AttackInputData {
    enum AttackInputStatus : std::int32_t { holding = 1, release = 2 };
    std::int32_t status = 0;
    glm::vec2 inputDirection{0};
    REFLECT(AttackInputData, status, inputDirection)
};

struct SpellInputData {
    std::int32_t spellIndex = 0;
    glm::vec2 inputDirection{0};
    REFLECT(SpellInputData, spellIndex, inputDirection)
};

enum class UserInputType : std::int32_t {
    Undefined,
    PressingMovement,     // with a direction
    StopPressingMovement, // with nothing
    AimingAttack,         // this and the next two: with a direction
    HoldingAttack,
    ReleaseAttack,
    AimingSpell, // this and the next two: with a `SpellInputData`
    StopAimingSpell,
    ReleaseSpell,
};

struct UserInputData {
    UserInputType inputType = UserInputType::Undefined;
    std::variant<std::monostate, glm::vec2, SpellInputData> inputData;
};

} // namespace arena
