#include "game/ui/transitions/LayoutElementFlexibleSizeTransition.h"

#include <glm/geometric.hpp>

namespace game {

bool LayoutElementFlexibleSizeTransition::State::CanFill() const {
    constexpr float same = 1e-10f; // squared distance
    if (!target) return false;
    glm::vec2 difference = target->flexible - Value;
    return glm::dot(difference, difference) >= same;
}

void LayoutElementFlexibleSizeTransition::State::UpdateWithTarget(float progress) {
    target->flexible = glm::mix(oldValue, Value, engine::Eased(Ease, progress));
}

LayoutElementFlexibleSizeTransition::State& LayoutElementFlexibleSizeTransition::Register(engine::LayoutElement& target,
                                                                                          glm::vec2 value,
                                                                                          float duration,
                                                                                          engine::Ease ease) {
    State& state = State::Take();
    state.target = &target;
    state.Value = value;
    state.Ease = ease;
    engine::TransitionState::Register(state, target, duration);
    return state;
}

} // namespace game
