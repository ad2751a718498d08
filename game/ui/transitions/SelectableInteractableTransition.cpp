#include "game/ui/transitions/SelectableInteractableTransition.h"

namespace game {

SelectableInteractableTransition::State& SelectableInteractableTransition::Register(engine::Widget& target, bool value,
                                                                                    float duration) {
    State& state = State::Take();
    state.target = &target;
    state.Value = value;
    engine::TransitionState::Register(state, target, duration);
    return state;
}

} // namespace game
