/*
 * Gives the slider a callback that rounds a handle's value, looks up its word and puts the side
 * before it.
 */
#include "game/ui/widgets/HandleTextOverride.h"

#include <cmath>

using engine::RangeSlider;

namespace game {

void HandleTextOverride::OnStarted() {
    // Holds a Ref and not `this`, so that a call after this component is gone yields an empty
    // text.
    _rangeSlider->handleText = [self = engine::Ref<HandleTextOverride>(this)](RangeSlider::Handle handle, float value) {
        return self ? self->HandleTextOverrideCallback(handle, value) : std::string();
    };
}

std::string HandleTextOverride::HandleTextOverrideCallback(RangeSlider::Handle handle, float value) const {
    // 2.6 becomes 3 and finds "Three"; a number without an entry gives "Nil".
    auto found = _database.find(static_cast<int>(std::nearbyint(value)));
    if (found == _database.end()) return "Nil";
    return (handle == RangeSlider::Handle::Max ? "Right - " : "Left - ") + found->second;
}

} // namespace game
