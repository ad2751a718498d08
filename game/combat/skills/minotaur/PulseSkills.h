#pragma once
#include "engine/core/Cancel.h"
#include "game/combat/skills/Skill.h"

namespace game {

/// The row's cast, followed by pulses of its area. They go on after the cast has finished, but not after an interrupt.
class MinotaurP3Skill2 : public Skill {
protected:
    virtual int IntervalMs() const { return 500; }
    virtual int PulseCount() const { return 2; }

private:
    void OnSpellCast() override;
    void TakeBack() override;
    engine::Task<> Pulse(engine::CancelToken token);

    engine::CancelSource pulses;
};

} // namespace game
