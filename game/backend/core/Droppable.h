#pragma once
#include "game/backend/core/Failures.h"

namespace game {

/// For a request that runs beside others or is shared. Its failure reaches whoever awaits it; it is no fault when
/// nobody does any more, because another request failed first or the window has closed.
///
///     const auto members = Droppable(FetchMembers());
///     const auto guild = co_await FetchGuild(); // if this throws, nobody comes to await the members
///     Show(guild, co_await members);
template <class T>
engine::Task<T> Droppable(engine::Task<T> task) {
    engine::Start(Reported(task, [](const std::exception&) {}));
    return task;
}

} // namespace game
