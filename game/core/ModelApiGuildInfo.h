#pragma once
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// How a guild appears to others.
struct ModelApiGuildInfo {
    std::string name;
    std::string symbol; // sprite of its icon
    REFLECT(ModelApiGuildInfo, name, symbol)
};

} // namespace game
