#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace engine {

/// Fades and locks everything below its object at once.
class UiGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true;  // false turns all widgets below off
    bool hearsPointers = true; // false lets pointers through to what lies behind
    bool ignoresParents = false;
    REFLECT(UiGroup, alpha, interactable, hearsPointers, ignoresParents)
};

/// Shows nothing of what is below its object outside its rectangle, and lets no pointer reach it there.
class Mask final : public Component {
public:
    REFLECT(Mask)
};

} // namespace engine
