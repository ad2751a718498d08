#pragma once
#include "engine/core/App.h"

#include <chrono>

namespace game {

/// Something fetched that counts for a while.
template <class T>
struct CachedData {
    T data{};
    std::chrono::seconds lifeTime{};
    std::chrono::microseconds cachedTime = engine::App::Current().GetClock().Uptime();
    bool forceExpired = false;

    bool IsValid() const { return !forceExpired && engine::App::Current().GetClock().Uptime() < cachedTime + lifeTime; }
};

} // namespace game
