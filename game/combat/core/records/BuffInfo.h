#pragma once
#include "engine/core/Destroyable.h"

#include <memory>
#include <optional>

namespace game {

class AttackableUnit;
class Spell;

/// Asks the mode controller to grant a buff. Posted by `GameplayHelper::TriggerTakeBuffAction`.
struct TakeBuffParameters {
    int BuffID = 0;
    engine::Ref<AttackableUnit> From{};
    engine::Ref<AttackableUnit> Target{};    // without one the request is dropped
    std::shared_ptr<Spell> SpellSource{};    // may be none
    std::optional<float> OverrideDuration{}; // seconds, instead of the row's time
    bool IsEventBuff = false;                // granted from outside the fight, such as for an advertisement
};

/// A granted buff: `BuffInfo{request}`. The same record is posted before, at and after the taking of it.
struct BuffInfo : TakeBuffParameters {};

/// A timed effect of a spell begins or ends, and the spell's button shows it. Posted with `EventID::OnBuffDuration`.
struct BuffDurationParam {
    bool isActive = false;
    std::shared_ptr<Spell> spell{};
    float duration = 0; // seconds
};

} // namespace game
