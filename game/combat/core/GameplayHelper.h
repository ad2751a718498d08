#pragma once
#include "game/combat/core/records/BuffEventInfo.h"
#include "game/combat/core/records/BuffInfo.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/records/HealInfo.h"

#include <cstdint>
#include <glm/vec3.hpp>

namespace game {

/// What everybody in a battle asks for: damage, healing and buffs, which have happened when the call returns, and the
/// way of a dash.
class GameplayHelper {
public:
    static void TriggerTakeDamageAction(const DamageEventParameters& parameters);
    static void TriggerTakeHealAction(const HealEventParameters& parameters);
    static void TriggerTakeBuffAction(const TakeBuffParameters& parameters);
    /// Buffs that wait for that event fire or end.
    static void TriggerBuffEventProcess(const ProcessBuffEventInfo& eventInfo);
    static void TriggerBuffEventProcess(const ProcessBuffEventInfo& eventInfo,
                                        const ProcessBuffEventTriggerData& triggerData);

    /// Where a dash comes to rest: at its end, or in front of what it would end in. Things on the way don't stop it.
    static glm::vec3 GetDashFinalPosition(const glm::vec3& start, const glm::vec3& end, float characterRadius,
                                          std::uint32_t obstacleMask);
};

} // namespace game
