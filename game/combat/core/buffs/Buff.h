#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "game/combat/core/buffs/BuffGroups.h"
#include "game/content/rows/BuffData.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class ABuffCondition;
class ABuffEffect;
class AttackableUnit;
class InGameObject;
class Spell;
struct ProcessBuffEventTriggerData;

/// One buff on one unit. It does nothing by itself: it counts stacks and time and tells its effects.
///
///     ended --Add--> added --trigger event--> active --end event, time, ForceEnd--> ended --ReAdd--> ...
///
/// The unit's `CharacterBuffs` keeps it, also after its end, until the unit's life is over.
class Buff : public std::enable_shared_from_this<Buff> {
public:
    struct Source {
        engine::Ref<AttackableUnit> unit; // none for buffs from the floor; may be gone
        int stacks = 0;
    };

    /// Elapsed seconds and duration, every frame while a timed buff is active. Its end removes the listeners.
    engine::Event<float, float> OnBuffProgress;
    const game::BuffData& BuffData;
    std::string Name;
    bool IsEventBuff; // granted from outside the fight; its time runs in every game state
    engine::Ref<AttackableUnit> TargetUnit;
    std::vector<Source> StackSource;
    std::shared_ptr<game::GroupStackBuff> GroupStackBuff;       // may be none
    std::shared_ptr<game::GroupCooldownBuff> GroupCooldownBuff; // may be none
    std::shared_ptr<ABuffCondition> AddCondition;               // a missing condition is satisfied
    std::shared_ptr<ABuffCondition> TriggerCondition;
    std::shared_ptr<ABuffCondition> EndCondition;
    std::vector<std::shared_ptr<ABuffEffect>> BuffEffects;
    float CurrentTickTime = 0;     // milliseconds towards the next tick
    float CurrentCooldownTime = 0; // milliseconds spent inactive; never reset
    float Duration = 0;            // seconds
    float TimeElapsed = 0;         // seconds
    int StackCount = 0;            // of all sources
    bool IsActive = false;
    bool IsAdded = false;

    /// Use `BuffCreator`, which also builds the effects and adds the buff.
    Buff(const game::BuffData& data, AttackableUnit& target, bool isEventBuff);
    void InitializeGroup(std::shared_ptr<game::GroupStackBuff> stack,
                         std::shared_ptr<game::GroupCooldownBuff> cooldown);

    int GetBuffID() const { return BuffData.ID; }
    bool IsEnded() const { return !IsAdded && !IsActive; }
    /// Whether time never ends it.
    bool IsInfinitive() const { return Duration <= 0 && !isShortenedToNothing; }
    bool HasSource(const AttackableUnit* unit) const;

    void OnUpdate(float deltaTime);
    /// `Trigger`, then `End`.
    void ProcessEvent(BuffEventType event, const ProcessBuffEventTriggerData* triggerData = nullptr);
    /// Takes hold if its add condition and its chance allow.
    void Add();
    /// Adds an ended buff again; `from` becomes the source of its effects.
    void ReAdd(AttackableUnit* from, AttackableUnit& target, std::optional<float> overrideDuration = {});
    /// Fires the effects if the row waits for that event and cooldown and condition allow.
    void Trigger(BuffEventType event, const ProcessBuffEventTriggerData* triggerData = nullptr);
    /// Ends the buff if the row waits for that event and the condition allows.
    void End(BuffEventType event);
    /// Only an active buff can end.
    void ForceEnd();

    /// Seconds; the target's resistance shortens debuffs.
    void InitDuration(std::optional<float> overrideDuration);
    void UpdateDuration(float secondsMore) { Duration += secondsMore; }
    void ResetTimeElapsed() { TimeElapsed = 0; }

    /// At a stack limit it only restarts the duration.
    void TryAddStack(AttackableUnit* from);
    /// Sets the count and tells the effects.
    void SetEffectsStack(int count);
    // These two don't tell the effects.
    bool DecrementStackCount();
    void SetStacks(int count);

private:
    friend class BuffCreator;

    void Begin(AttackableUnit* from, std::optional<float> overrideDuration);
    void AddFirstStack(AttackableUnit* from);
    bool CountStackOf(AttackableUnit* from);
    void RaiseStackCount();
    bool IsCooledDown() const;
    void Tick(float deltaTime);
    void RunDuration(float deltaTime);
    void NotifyNeighbours(BuffEventType event);
    bool IsMeantBy(BuffEventType event, const std::vector<int>& cookies) const;
    static engine::Task<> PlayTriggerVfx(std::shared_ptr<Buff> buff, bool logsIt);
    void RemoveTriggerVfx();

    bool isShortenedToNothing = false;
    bool isEnding = false;
    int timesEnded = 0;                                // tells an effect that loads late that its buff is over
    engine::Ref<InGameObject> vfxHandler;              // of the latest trigger
    std::vector<engine::Ref<InGameObject>> endlessVfx; // those that nothing else would remove
};

class BuffCreator {
public:
    /// A buff with its first stack, which has tried to take hold. Null without a row.
    static std::shared_ptr<Buff> CreateBuff(const BuffData* data, AttackableUnit* from, AttackableUnit& target,
                                            bool isEventBuff, std::optional<float> overrideDuration = {});
};

} // namespace game
