#pragma once
#include "engine/core/Task.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

/// Shows the request loading screen until the task has ended. For what a tap asks before it opens something or changes
/// the server's state: after a slow answer, that would cover another screen or happen twice.
///
///     if (co_await BehindLoadingScreen(IsKicked())) co_return;
template <class T>
engine::Task<T> BehindLoadingScreen(engine::Task<T> task) {
    ApiLoading loading;
    co_return co_await task;
}

} // namespace game
