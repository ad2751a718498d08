#include "game/backend/models/DailyModels.h"

#include "game/core/time/ServiceTime.h"
#include "game/core/time/TimeUtil.h"

namespace game {

float DailyAdBuffData::RemainDuration() const {
    std::int64_t now = TimeUtil::ToTimestampSeconds(ServiceTime::LocalTime());
    return static_cast<float>(AffectAt - now + EffectTime);
}

} // namespace game
