#pragma once
#include "engine/core/Scenes.h"

#include <string_view>

namespace game {

class ControllerUI {
public:
    /// The first component of a class whose object has this name, inactive ones included; null if there is none.
    template <class T>
    static T* GetObjectByName(std::string_view name) {
        for (T* found : engine::FindAll<T>(true)) {
            if (found->Name() == name) return found;
        }
        return nullptr;
    }
};

} // namespace game
