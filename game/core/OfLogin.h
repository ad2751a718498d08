#pragma once
#include "engine/core/App.h"

#include <utility>

namespace game {

/// How often somebody has logged out since the game was started.
inline const engine::PerApp<int> logoutCount;

/// Something that is known of whoever is logged in, outside the session's view models. Starts anew after each logout.
///
///     const engine::PerApp<OfLogin<bool>> hasSeenNews;
///     if (!std::exchange(**hasSeenNews, true)) ShowNews();
template <class T>
class OfLogin {
public:
    T& operator*() const {
        if (std::exchange(logoutsBefore, *logoutCount) != *logoutCount) value = T();
        return value;
    }
    T* operator->() const { return &**this; }

private:
    mutable T value{};
    mutable int logoutsBefore = *logoutCount;
};

} // namespace game
