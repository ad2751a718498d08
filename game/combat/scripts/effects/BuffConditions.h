#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/Scripts.h"
#include "game/content/rows/BuffConditionData.h"

namespace game {

class AttackableUnit;

/// What must hold for a buff to take hold, trigger or end. Lives as long as its buff.
class ABuffCondition {
public:
    engine::Ref<AttackableUnit> CasterUnit; // who granted the buff; may be none
    engine::Ref<AttackableUnit> TargetUnit; // who carries it
    engine::Ref<AttackableUnit> SelfUnit;
    engine::Ref<AttackableUnit> AttackerUnit;
    const game::BuffConditionData& BuffConditionData;

    ABuffCondition(AttackableUnit* caster, AttackableUnit& carrier, const game::BuffConditionData& data);
    virtual ~ABuffCondition() = default;

    virtual BuffConditionType GetType() const = 0;
    virtual bool IsSatisfy() const = 0;
};

class AlwaysSatisfyCondition : public ABuffCondition {
public:
    using ABuffCondition::ABuffCondition;
    BuffConditionType GetType() const override { return BuffConditionType::Always; }
    bool IsSatisfy() const override { return true; }
};

/// The carrier has hit points left.
class HpCondition : public ABuffCondition {
public:
    using ABuffCondition::ABuffCondition;
    BuffConditionType GetType() const override { return BuffConditionType::Hp; }
    bool IsSatisfy() const override;
};

/// The carrier's stat 0 is above 0. No unit has that stat, so rows use this for what must never happen.
class BulletCondition : public ABuffCondition {
public:
    using ABuffCondition::ABuffCondition;
    BuffConditionType GetType() const override { return BuffConditionType::Bullet; }
    bool IsSatisfy() const override;
};

class BuffConditionCreator : public ScriptRegistry<ScriptKind::BuffCondition, ABuffCondition, AttackableUnit*,
                                                   AttackableUnit&, const BuffConditionData&> {
public:
    /// Null without a row; throws for an unknown `ScriptName`.
    static std::shared_ptr<ABuffCondition> CreateBuffCondition(AttackableUnit* caster, AttackableUnit& carrier,
                                                               const BuffConditionData* data);
};

} // namespace game
