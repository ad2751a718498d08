#pragma once
#include "engine/core/Task.h"

namespace game {

/// The timed events of the game. Each view model keeps its own; this brings all of them up to date.
class EventGameManager {
public:
    /// One that can't be fetched is logged, keeps what it had, and holds none of the others up.
    static engine::Task<> FetchAll();
};

} // namespace game
