#include "game/combat/TrackingService.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/DungeonFloorConfig.h"

using namespace engine;

namespace game {

void TrackingService::BeginTracking() {
    timeStart = Time::UnscaledNow();
}

void TrackingService::FinishTracking() {
    const int seconds = static_cast<int>(Time::UnscaledNow() - timeStart);
    Tracking.TimePlay = std::to_string(seconds % 60); // the line carries only the seconds of the time
}

void TrackingService::TrackingDamage(const DamageInfo& damage, const AttackableUnit* localPlayer) {
    if (!localPlayer || damage.FromUnit != localPlayer || damage.IsBlocked || damage.IsMissed) return;
    Tracking.DamageCount += damage.PhysicDamage + damage.MagicDamage;
}

void TrackingService::TrackingFloorConfig(const DungeonFloorConfig* config, bool isCampaign) {
    if (!config) return;
    Tracking.Mode = fmt::format("{} {}", isCampaign ? "Campaign" : "Advanture", config->ThemeID);
    Tracking.LevelMonster = static_cast<int>(config->MonsterLevel);
}

void TrackingService::Record() const {
    Log::Info("{},{},{},{},{},{},{}", Tracking.Mode, Tracking.Floor, Tracking.LevelHero, Tracking.TimePlay,
              Tracking.LevelMonster, Tracking.MonsterCount, Tracking.DamageCount);
}

} // namespace game
