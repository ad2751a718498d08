#pragma once
#include "engine/core/Component.h"
#include "game/arena/core/InputData.h"

namespace arena {

/// Decodes what the touch controls and the keyboard post as `UserActionInput`.
class InputHandler final : public engine::Component {
public:
    std::function<void(MoveInputData)> onMoveInput;
    std::function<void(AttackInputData)> onAttackInput;
    std::function<void(SpellInputData)> onCastSpellInput, onAimSpellInput;
    REFLECT(InputHandler)

    void OnCreated() override;

private:
    void OnUserInput(const UserInputData* input);
};

} // namespace arena
