#include "game/combat/scripts/effects/BuffConditions.h"

#include "engine/core/Log.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"

#include <stdexcept>

namespace game {

ABuffCondition::ABuffCondition(AttackableUnit* caster, AttackableUnit& carrier, const game::BuffConditionData& data)
    : CasterUnit(caster), TargetUnit(&carrier), SelfUnit(&carrier), AttackerUnit(caster), BuffConditionData(data) {}

bool HpCondition::IsSatisfy() const {
    return SelfUnit && SelfUnit->Stats().CurrentHealthPoint > 0;
}

bool BulletCondition::IsSatisfy() const {
    return TargetUnit && TargetUnit->Stats().Total(0) > 0;
}

std::shared_ptr<ABuffCondition> BuffConditionCreator::CreateBuffCondition(AttackableUnit* caster,
                                                                          AttackableUnit& carrier,
                                                                          const BuffConditionData* data) {
    if (!data) {
        engine::Log::Info("Create condition Failed");
        return nullptr;
    }
    auto condition = Create(data->ScriptName, caster, carrier, *data);
    if (!condition) throw std::logic_error("Not implement buff condition " + data->ScriptName);
    return condition;
}

} // namespace game
