#pragma once
#include "engine/core/Task.h"
#include "game/backend/core/ExtensionException.h"
#include "game/core/Logger.h"

#include <optional>
#include <type_traits>

namespace game {

/// What a task gave, or nothing if it failed. For a task without a result: whether it succeeded.
template <class T>
using Outcome = std::conditional_t<std::is_void_v<T>, bool, std::optional<T>>;

/// Awaits `task` and hands a failure to `report` instead of throwing it. A cancellation is passed on, so that the
/// caller ends as well.
template <class T, class Report>
engine::Task<Outcome<T>> Reported(engine::Task<T> task, Report report) {
    try {
        if constexpr (std::is_void_v<T>) {
            co_await task;
            co_return true;
        } else {
            co_return co_await task;
        }
    } catch (const std::exception& failure) {
        if (engine::WasCancelled(failure)) throw;
        report(failure);
    }
    co_return Outcome<T>{};
}

/// For what the player asked for: a failure is logged and shown in the error popup.
///
///     auto mail = co_await Shown(API::APIGame->GetMailDetail(id));
///     if (!mail) co_return;
template <class T>
engine::Task<Outcome<T>> Shown(engine::Task<T> task) {
    return Reported(std::move(task), [](const std::exception& failure) { ExtensionException::ShowException(failure); });
}

/// For a part of a screen that says itself that it could not be loaded: see `ExtensionException::ShowInPlace`.
template <class T>
engine::Task<Outcome<T>> ShownInPlace(engine::Task<T> task) {
    return Reported(std::move(task), &ExtensionException::ShowInPlace);
}

/// For what the player can do without: a failure is only logged.
template <class T>
engine::Task<Outcome<T>> Logged(engine::Task<T> task) {
    return Reported(std::move(task), &Logger::LogException);
}

/// The same for a fetch that a newer one may replace, which cancels `replaced`. That doesn't end the caller either.
template <class T>
engine::Task<> LoggedIfNotReplaced(engine::Task<T> fetching, engine::CancelToken replaced) {
    try {
        co_await Logged(std::move(fetching));
    } catch (const engine::Cancelled&) {
        if (!replaced.IsCancelled()) throw; // the session has ended
    }
}

} // namespace game
