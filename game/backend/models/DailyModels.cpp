#include "game/backend/models/DailyModels.h"

#include "game/core/time/ServiceTime.h"
#include "game/core/time/TimeUtil.h"

namespace game {

float DailyAdBuffData::RemainDuration() const {
    return static_cast<float>(AffectAt - TimeUtil::ToTimestampSeconds(ServiceTime::LocalTime()) + EffectTime);
}

} // namespace game
