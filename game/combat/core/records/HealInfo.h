#pragma once
#include "game/combat/core/records/SpellActionCallbackParameters.h"

#include <functional>
#include <memory>

namespace game {

class Spell;

/// Asks the mode controller to heal a unit. Posted by `GameplayHelper::TriggerTakeHealAction`.
struct HealEventParameters {
    engine::Ref<AttackableUnit> From{}; // may be none
    engine::Ref<AttackableUnit> Target{};
    std::shared_ptr<Spell> SpellSource{}; // may be none
    float Amount = 0;                     // hit points, before the target's healing modifier
    /// Called between `TakeHealEvent` and `AfterTakeHealEvent`. May be empty.
    std::function<void(const SpellHealActionCallbackParameters&)> Callback{};
    engine::Ref<SpellProjectile> Projectile{}; // may be none
};

/// One resolved heal. The same record is posted before, at and after the taking of it.
struct HealInfo {
    engine::Ref<AttackableUnit> FromUnit{};
    engine::Ref<AttackableUnit> TargetUnit{};
    std::shared_ptr<Spell> SpellSource{};
    float HealAmount = 0; // after the target's healing modifier
};

} // namespace game
