#pragma once
#include "engine/core/App.h"
#include "engine/data/DateTime.h"

#include <chrono>

namespace game {

/// Something fetched that counts for a while.
template <class T>
struct CachedData {
    T data{};
    std::chrono::seconds lifeTime{};
    engine::DateTime cachedTime = engine::App::Current().GetClock().UtcNow();
    bool forceExpired = false;

    bool IsValid() const { return !forceExpired && engine::App::Current().GetClock().UtcNow() < cachedTime + lifeTime; }
};

} // namespace game
