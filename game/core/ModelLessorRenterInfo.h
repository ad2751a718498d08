#pragma once
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// One side of a hero's lease.
struct ModelLessorRenterInfo {
    std::string name;
    std::string nickName;
    int avatar_code = 0;
    REFLECT(ModelLessorRenterInfo, name, nickName, avatar_code)
};

} // namespace game
