#pragma once
#include "engine/ui/Widget.h"
#include "game/ui/transitions/ReusedState.h"

namespace game {

/// Switches a button or another widget on or off when its time is over.
class SelectableInteractableTransition final : public engine::TransitionMethod {
public:
    struct State final : ReusedState<State> {
        engine::Ref<engine::Widget> target;
        bool Value = true;

        bool CanFill() const override { return target && target->interactable != Value; }
        void FillWithTarget() override { Value = target->interactable; }
        void UpdateWithTarget(float progress) override {
            if (progress == 1) target->interactable = Value;
        }
    };

    engine::Ref<engine::Widget> target;
    bool value = true;
    float duration = 1; // seconds
    REFLECT(SelectableInteractableTransition, target, value, duration)

    static State& Register(engine::Widget& target, bool value, float duration);
    void Register() override { Register(*target, value, duration); }
    const std::type_info& GetTargetType() const override { return typeid(engine::Widget); }
};

} // namespace game
