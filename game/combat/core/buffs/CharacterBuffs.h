#pragma once
#include "game/combat/core/buffs/Buff.h"

namespace game {

/// The buffs of one unit. Decides what a further grant does: a stack, a second instance, a new start or nothing.
/// Effects run inside these calls and may grant or end buffs of the same set.
class CharacterBuffs {
public:
    std::vector<std::shared_ptr<Buff>> Buffs; // in the order of their making; ended ones stay
    std::vector<std::shared_ptr<GroupStackBuff>> GroupStackBuffs;
    std::vector<std::shared_ptr<GroupCooldownBuff>> GroupCooldownBuffs;

    virtual ~CharacterBuffs() = default;

    /// `from` and `spell` may be null. `overrideDuration` is in seconds.
    void AddBuff(int buffId, AttackableUnit* from, AttackableUnit& target, Spell* spell = nullptr,
                 bool isEventBuff = false, std::optional<float> overrideDuration = {});
    /// Ends every instance.
    void EndBuff(int buffId);
    /// Ends all that are active, then drops all buffs and groups.
    void ClearAllBuffs();
    /// Drops them without ending them.
    void DropAllBuffs();

    // Ended buffs count too.
    bool HasBuff(const Buff& buff) const;
    bool HasBuff(int buffId) const { return GetBuffWithID(buffId) != nullptr; }
    /// The first instance, or null.
    std::shared_ptr<Buff> GetBuffWithID(int buffId) const;

    void ProcessEvents(BuffEventType event, const ProcessBuffEventTriggerData* triggerData = nullptr);
    /// Runs the ordinary buffs and the cooldown groups.
    void OnUpdate(float deltaTime);
    void UpdateEventBuffs(float deltaTime);

    /// Whether a buff hears of a change in a neighbour when that very change has brought it into the set.
    virtual bool NotifiesNewcomers() const { return true; }

protected:
    virtual bool IsRunning() const { return true; }

private:
    template <class Visit>
    void ForEachPresent(Visit visit);
};

} // namespace game
