#pragma once
#include "game/arena/core/Const.h"

#include <algorithm>

// One frame's step of a counter of whole milliseconds. `delta` is seconds; the fraction is lost with every step.

namespace arena {

inline int CountDown(int left, float delta) {
    return Truncate(std::max(static_cast<float>(left) - delta * 1000, 0.0f));
}

inline int CountUp(int spent, float delta, int limit) {
    return Truncate(std::min(static_cast<float>(spent) + delta * 1000, static_cast<float>(limit)));
}

/// How much of the step lies beyond the limit.
inline int Overshoot(int spent, float delta, int limit) {
    return std::max(Truncate(static_cast<float>(spent) + delta * 1000) - limit, 0);
}

} // namespace arena
