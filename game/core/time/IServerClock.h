#pragma once
#include "engine/core/Task.h"

#include <cstdint>

namespace game {

/// Tells the game server's time. Implemented by the client that stands in `FactoryApi` under `ApiType::Common`.
struct IServerClock {
    virtual ~IServerClock() = default;
    /// In Unix seconds; fails with the request.
    virtual engine::Task<std::int64_t> GetTime() = 0;

    /// Asks the server anew.
    static engine::Task<std::int64_t> Read();
};

} // namespace game
