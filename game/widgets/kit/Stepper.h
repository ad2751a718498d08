#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace game {

/// Chooses a whole number with a minus and a plus button, each of which turns grey at its limit.
class Stepper : public engine::Component {
public:
    engine::Ref<engine::Button> btnLess;
    engine::Ref<engine::Button> btnMore;
    engine::Ref<engine::Button> btnMax; // optional
    engine::Ref<engine::Text> txtValue;
    REFLECT(Stepper, btnLess, btnMore, btnMax, txtValue, min, max, value)

    engine::Event<int> onValueChanged;

    int Value() const { return value; }
    /// Both bring the value into the range, and raise `onValueChanged` if that changes it.
    void SetValue(int newValue);
    void SetRange(int newMin, int newMax);

    void OnCreated() override;

private:
    int min = 1;
    int max = 99;
    int value = 1;
};

} // namespace game
