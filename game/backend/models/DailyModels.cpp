#include "game/backend/models/DailyModels.h"

#include "game/core/time/ExtensionTime.h"

namespace game {

float DailyAdBuffData::RemainDuration() const {
    return static_cast<float>(AffectAt - ExtensionTime::GetUtcNowTimestamp() + EffectTime);
}

} // namespace game
