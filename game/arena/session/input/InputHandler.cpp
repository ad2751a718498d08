/*
 * Sorts `UserActionInput` posts by type and hands each payload to the callback set for it. An
 * empty callback is skipped, so an owner can set just the ones it needs. Types without a case,
 * such as `AimingAttack` and `StopAimingSpell`, end here without effect.
 */
#include "game/arena/session/input/InputHandler.h"

#include "engine/core/Log.h"
#include "game/arena/core/ArenaEvents.h"

namespace arena {

void InputHandler::OnCreated() {
    Listen(NetworkEventID::UserActionInput, this, &InputHandler::OnUserInput);
}

void InputHandler::OnUserInput(const UserInputData* input) {
    if (!input) return engine::Log::Error("input data is not accept");
    // Read on demand, inside the case that knows the type: `std::get` throws if the payload holds
    // another alternative, so reading both up front would fail.
    auto direction = [&] { return std::get<glm::vec2>(input->inputData); };
    auto spell = [&] { return std::get<SpellInputData>(input->inputData); };
    switch (input->inputType) {
    case UserInputType::PressingMovement:
        if (onMoveInput) onMoveInput({.isPressing = true, .inputDirection = direction()});
        return;
    case UserInputType::StopPressingMovement:
        if (onMoveInput) onMoveInput({.isPressing = false});
        return;
    case UserInputType::HoldingAttack:
        if (onAttackInput) onAttackInput({AttackInputData::holding, direction()});
        return;
    case UserInputType::ReleaseAttack:
        if (onAttackInput) onAttackInput({AttackInputData::release, direction()});
        return;
    case UserInputType::AimingSpell:
        engine::Log::Debug("Aim spell ");
        if (onAimSpellInput) onAimSpellInput(spell());
        return;
    case UserInputType::ReleaseSpell:
        if (onCastSpellInput) onCastSpellInput(spell());
        return;
    default: return;
    }
}

} // namespace arena
