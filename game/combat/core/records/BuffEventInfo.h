#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/rows/BuffData.h"

#include <memory>
#include <vector>

namespace game {

class AttackableUnit;
class Spell;
class SpellProjectile;
struct CastInfo;

/// A moment at which the buffs of a unit may trigger or end. Posted by `GameplayHelper::TriggerBuffEventProcess`.
struct ProcessBuffEventInfo {
    engine::Ref<AttackableUnit> Target{};
    BuffEventType EventType{};
};

/// What caused a buff event. Valid for the length of the call that hands it over.
struct ProcessBuffEventTriggerData {
    engine::Ref<AttackableUnit> From{};
    std::vector<engine::Ref<AttackableUnit>> Targets{};
    std::shared_ptr<Spell> SpellSource{};
    std::shared_ptr<game::CastInfo> CastInfo{};
    engine::Ref<SpellProjectile> Projectile{};
};

} // namespace game
