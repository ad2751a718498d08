/*
 * Works out the seconds left of an ad buff: begun at 1000 for 600, it has 100 left at 1500.
 */
#include "game/backend/models/DailyModels.h"

#include "game/core/time/ServiceTime.h"

namespace game {

float DailyAdBuffData::RemainDuration() const {
    return static_cast<float>(AffectAt - ServiceTime::CurrentUnixTime() + EffectTime);
}

} // namespace game
