/*
 * Button taps, new ranges and callers all pass through `SetValue`, which clamps, refreshes the
 * widgets and posts last, so that listeners meet a finished state.
 */
#include "game/widgets/kit/Stepper.h"

#include <algorithm>
#include <utility>

namespace game {

void Stepper::OnCreated() {
    btnLess->onClick.Add(this, [this] { SetValue(value - 1); });
    btnMore->onClick.Add(this, [this] { SetValue(value + 1); });
    if (btnMax) btnMax->onClick.Add(this, [this] { SetValue(max); });
    // Brings the label and buttons in line with the starting fields.
    SetRange(min, max);
}

void Stepper::SetRange(int newMin, int newMax) {
    min = newMin;
    // `clamp` needs ordered limits, so a range of 5 to 3 becomes 5 to 5.
    max = std::max(newMin, newMax);
    SetValue(value);
}

void Stepper::SetValue(int newValue) {
    int before = std::exchange(value, std::clamp(newValue, min, max));
    txtValue->SetNumber(value);
    btnLess->interactable = value > min;
    btnMore->interactable = value < max;
    if (btnMax) btnMax->interactable = value < max;
    if (value != before) onValueChanged.Post(value);
}

} // namespace game
