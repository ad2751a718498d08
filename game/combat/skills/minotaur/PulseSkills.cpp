#include "game/combat/skills/minotaur/PulseSkills.h"

#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

void MinotaurP3Skill2::OnSpellCast() {
    Skill::OnSpellCast();
    if (!interrupted) engine::Start(Pulse(pulses.Token()));
}

void MinotaurP3Skill2::TakeBack() {
    Skill::TakeBack();
    pulses.Restart();
}

engine::Task<> MinotaurP3Skill2::Pulse(engine::CancelToken token) {
    for (int i = 0; i < PulseCount(); ++i) {
        co_await engine::DelayMs(IntervalMs(), engine::TimeKind::Scaled, token);
        const auto cast = castInfo;
        AttackableUnit* target = cast->Target.Get();
        const glm::vec3 position = GetCastPosition(*cast);
        const glm::quat facing = engine::Rotation::Facing(cast->CastDirection);
        PlayAoeEffects({.position = position, .rotation = facing, .attachTo = target}, target);
        HitArea(position, GetCastDirection(*cast), cast, nullptr, ApplyEffectType::OnCast);
    }
}

} // namespace game
