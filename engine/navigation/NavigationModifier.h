#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace engine {

/// Tells the navigation surface what to make of the colliders on and below its object.
class NavigationModifier : public Component {
public:
    bool isIgnored = false; // agents walk as if they were not there

    REFLECT(NavigationModifier, isIgnored)
};

} // namespace engine
