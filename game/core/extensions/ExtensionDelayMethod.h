#pragma once
#include "engine/core/Task.h"

#include <functional>

namespace engine {
class Component;
} // namespace engine

namespace game {

class ExtensionDelayMethod {
public:
    /// Calls the action after some seconds of game time, unless the component is gone by then.
    static engine::Task<> StartDelayMethod(engine::Component& owner, float seconds, std::function<void()> action);
};

} // namespace game
