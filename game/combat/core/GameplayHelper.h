#pragma once
#include "game/core/events/APIEventManager.h"
#include "game/core/events/SpellEventData.h"

#include <cstdint>
#include <glm/vec3.hpp>
#include <memory>
#include <utility>

namespace game {

/// What everybody in a battle asks for: damage, healing and buffs, which have happened when the call returns, and the
/// way of a dash.
class GameplayHelper {
public:
    template <class Parameters>
    static void TriggerTakeDamageAction(const std::shared_ptr<Parameters>& parameters) {
        APIEventManager::Dispatcher().PostEvent(EventID::DamageEvent, parameters);
    }
    template <class Parameters>
    static void TriggerTakeHealAction(const std::shared_ptr<Parameters>& parameters) {
        APIEventManager::Dispatcher().PostEvent(EventID::HealEvent, parameters);
    }
    template <class Parameters>
    static void TriggerTakeBuffAction(const std::shared_ptr<Parameters>& parameters) {
        APIEventManager::Dispatcher().PostEvent(EventID::BuffEvent, parameters);
    }
    /// Buffs that wait for that event fire or end.
    static void TriggerBuffEventProcess(std::shared_ptr<IProcessBuffEventInfo> eventInfo,
                                        std::shared_ptr<IBuffEffectEventTriggerInfo> triggerData = nullptr) {
        APIEventManager::Dispatcher().PostEvent(
            EventID::ProcessBuffEvent, ProcessBuffEventExtendData{std::move(eventInfo), std::move(triggerData)});
    }

    /// Where a dash comes to rest: at its end, or in front of what it would end in. Things on the way don't stop it.
    static glm::vec3 GetDashFinalPosition(const glm::vec3& start, const glm::vec3& end, float characterRadius,
                                          std::uint32_t obstacleMask);
};

} // namespace game
