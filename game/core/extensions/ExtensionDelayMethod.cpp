#include "game/core/extensions/ExtensionDelayMethod.h"

#include "engine/core/Component.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

namespace game {

// NOLINTNEXTLINE(*-coroutine-parameters): the first parameter owns the task
engine::Task<> ExtensionDelayMethod::StartDelayMethod(engine::Component& owner, float seconds,
                                                      std::function<void()> action) {
    co_await engine::Delay(seconds);
    if (!action) {
        engine::Log::Info("Call back is destroyed");
        co_return;
    }
    action();
}

} // namespace game
