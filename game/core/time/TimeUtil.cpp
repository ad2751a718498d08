#include "game/core/time/TimeUtil.h"

#include "engine/data/Numbers.h"

using namespace std::chrono;

namespace game {

template <class Unit>
static std::int64_t Count(engine::DateTime time) {
    duration<double, typename Unit::period> sinceEpoch = time.time_since_epoch();
    return static_cast<std::int64_t>(engine::RoundToEven(sinceEpoch.count()));
}

template <class Unit>
static engine::DateTime FromCount(std::int64_t count) {
    constexpr auto first = duration_cast<Unit>(engine::minDateTime.time_since_epoch()).count();
    constexpr auto last = duration_cast<Unit>(engine::maxDateTime.time_since_epoch()).count();
    return count < first || count > last ? engine::maxDateTime : engine::DateTime(Unit(count));
}

std::int64_t TimeUtil::ToTimestamp(engine::DateTime time) {
    return Count<milliseconds>(time);
}

std::int64_t TimeUtil::ToTimestampSeconds(engine::DateTime time) {
    return Count<seconds>(time);
}

engine::DateTime TimeUtil::ToDateTime(std::int64_t milliseconds) {
    return FromCount<std::chrono::milliseconds>(milliseconds);
}

engine::DateTime TimeUtil::ToDateTimeFromSeconds(std::int64_t seconds) {
    return FromCount<std::chrono::seconds>(seconds);
}

} // namespace game
