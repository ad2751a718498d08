#pragma once
#include "engine/core/App.h"

#include <string>

namespace game {

class AttackableUnit;
struct DamageInfo;
struct DungeonFloorConfig;

struct GameplayTrackingData {
    std::string Mode;
    int Floor = 0;
    int LevelHero = 0;
    std::string TimePlay;
    int LevelMonster = 0;
    int MonsterCount = 0;
    float DamageCount = 0;
};

/// Sums up one floor and writes it to the log as a line of comma-separated values.
class TrackingService {
public:
    GameplayTrackingData Tracking;

    void Setup() { Tracking = {}; }
    void BeginTracking();
    void FinishTracking();
    void TrackingDamage(const DamageInfo& damage, const AttackableUnit* localPlayer);
    void TrackingEnemy(int enemy) { Tracking.MonsterCount += enemy; }
    void TrackingFloorConfig(const DungeonFloorConfig* config, bool isCampaign);
    void TrackingFloor(int floor) { Tracking.Floor = floor; }
    void TrackingLevelHero(int levelHero) { Tracking.LevelHero = levelHero; }
    void Record() const;

private:
    double timeStart = 0; // unscaled seconds
};

inline const engine::PerApp<TrackingService> trackingService;

} // namespace game
