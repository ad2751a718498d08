#pragma once
#include "engine/data/DateTime.h"

#include <cstdint>

namespace game {

/// Moments as numbers since 1970 and back. Halves round to even; what no calendar reaches becomes its last moment.
class TimeUtil {
public:
    static std::int64_t ToTimestamp(engine::DateTime time); // milliseconds
    static std::int64_t ToTimestampSeconds(engine::DateTime time);
    static engine::DateTime ToDateTime(std::int64_t milliseconds);
    static engine::DateTime ToDateTimeFromSeconds(std::int64_t seconds);
};

} // namespace game
