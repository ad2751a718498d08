#pragma once
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// A value that only the script of a row understands.
struct AdditionalKeyValue {
    std::string label;
    std::string value;
    REFLECT(AdditionalKeyValue, label, value)

    std::string ToString() const { return "(" + label + ":" + value + ")"; }
};

} // namespace game
