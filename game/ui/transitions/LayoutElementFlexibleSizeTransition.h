#pragma once
#include "engine/data/Vectors.h"
#include "engine/tween/Ease.h"
#include "engine/ui/Layout.h"
#include "game/ui/transitions/ReusedState.h"

#include <glm/vec2.hpp>

namespace game {

/// Changes the share of the free room that something gets from the layout around it.
class LayoutElementFlexibleSizeTransition final : public engine::TransitionMethod {
public:
    struct State final : ReusedState<State> {
        engine::Ref<engine::LayoutElement> target;
        glm::vec2 Value{1};
        engine::Ease Ease = engine::Ease::Smooth;

        bool CanFill() const override;
        void FillWithTarget() override { Value = target->flexible; }
        void BeginWithTarget() override { oldValue = target->flexible; }
        void UpdateWithTarget(float progress) override;

    private:
        glm::vec2 oldValue{1};
    };

    engine::Ref<engine::LayoutElement> target;
    glm::vec2 value{1};
    float duration = 1; // seconds
    engine::Ease ease = engine::Ease::Smooth;
    REFLECT(LayoutElementFlexibleSizeTransition, target, value, duration, ease)

    static State& Register(engine::LayoutElement& target, glm::vec2 value, float duration,
                           engine::Ease ease = engine::Ease::Smooth);
    void Register() override { Register(*target, value, duration, ease); }
    const std::type_info& GetTargetType() const override { return typeid(engine::LayoutElement); }
};

} // namespace game
