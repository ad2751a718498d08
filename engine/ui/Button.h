#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace engine {

/// Raises `onClick` when it is tapped. Its look is the `Image` on the same object.
class Button : public Widget, public IPointerClick {
public:
    Event<> onClick;
    REFLECT_DERIVED(Button, Widget)

    /// As if it had been tapped; does nothing while it can't be operated.
    void Click();

    void OnPointerClick(const Pointer&) override { Click(); }
};

} // namespace engine
