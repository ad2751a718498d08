#pragma once
#include "engine/core/Watched.h"
#include "game/content/Scripts.h"
#include "game/content/rows/BuffEffectData.h"

#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <span>

namespace game {

class AttackableUnit;
class Buff;
class InGameObject;
struct ProcessBuffEventTriggerData;

/// What every effect is made from.
struct BuffEffectSetup {
    Buff& buff;
    AttackableUnit* from; // may be null
    AttackableUnit& target;
    const BuffEffectData& data;
};

/// One thing that a buff does. The buff keeps it across ends and new starts; its tasks and listeners end with the
/// carrier's life. A buff of one stack that triggers at once calls:
///
///     OnSetStack (1), OnAdd, OnTrigger, { OnTrigger at each tick, OnUpdate } …, OnEnd, OnSetStack (0)
///
/// A buff that never triggers never calls `OnEnd`, and one whose chance failed may trigger without `OnAdd`.
class ABuffEffect : public engine::Watched, public std::enable_shared_from_this<ABuffEffect> {
public:
    engine::Ref<AttackableUnit> FromUnit;   // may be none, and may be gone long before the buff ends
    engine::Ref<AttackableUnit> TargetUnit; // the carrier
    const game::BuffEffectData& BuffEffectData;
    std::weak_ptr<game::Buff> Buff;
    float TimeEslapse = 0; // seconds in which the buff was active
    int StackCount = 0;

    explicit ABuffEffect(const BuffEffectSetup& setup);

    virtual BuffEffectType GetType() const = 0;

    virtual void OnAdd() {}
    /// For ticks and for events without a cause.
    virtual void OnTrigger() {}
    /// For hits and casts, in place of the other.
    virtual void OnTrigger(const ProcessBuffEventTriggerData& triggerData) {}
    virtual void OnUpdate(float deltaTime) { TimeEslapse += deltaTime; }
    virtual void OnEnd() {}
    virtual void OnSetStack() {}

    void SetStackCount(int newStackCount);
    /// Whoever grants an ended buff again becomes the source.
    virtual void SetSource(AttackableUnit* from);

protected:
    /// A revived hero is a new unit. Effects between two monsters stay as they are.
    virtual void OnHeroRevived(AttackableUnit* hero);

    // The row's labelled values. They throw when the label is missing or its value is no number.
    const std::string& Text(std::string_view label) const;
    int Whole(std::string_view label) const;
    float Thousandths(std::string_view label) const { return static_cast<float>(Whole(label)) / 1000; }
    float Decimal(std::string_view label) const;
    /// A cookie as an id or a count.
    static int Truncated(float cookie);

    static void PlayVfx(int vfxID, const glm::vec3& position, const glm::quat& rotation, AttackableUnit* from,
                        AttackableUnit* target);
    static void PlayVfxs(std::span<const int> vfxIDs, const glm::vec3& position, const glm::quat& rotation,
                         AttackableUnit* from, AttackableUnit* target);
    static void PlaySfx(int playSfxID, const glm::vec3& position, InGameObject* target);

private:
    // Both are remembered, because the old hero is gone by the time of its revival.
    bool involvesHero = false;
    bool isSelfApplied = false;
};

/// An effect that brings a display up to date at every hook, after the effects that its buff lists before it.
template <class Base>
class RefreshEffect : public Base {
public:
    using Base::Base;
    void OnAdd() override { Refresh(); }
    void OnTrigger() override { Refresh(); }
    void OnTrigger(const ProcessBuffEventTriggerData& triggerData) override { Refresh(); }
    void OnSetStack() override { Refresh(); }
    void OnEnd() override { Refresh(); }

private:
    virtual void Refresh() const = 0;
};

class BuffEffectCreator : public ScriptRegistry<ScriptKind::BuffEffect, ABuffEffect, const BuffEffectSetup&> {
public:
    /// Null without a row; throws for an unknown `ScriptName`.
    static std::shared_ptr<ABuffEffect> CreateBuffEffect(Buff& buff, AttackableUnit* from, AttackableUnit& target,
                                                         const BuffEffectData* data);
};

/// Registers the conditions and effects that rows may name.
void AddBuffEffectClasses();

} // namespace game
