#pragma once

namespace game {

/// A limit on the stacks that several buffs of one unit have together.
class GroupStackBuff {
public:
    int GroupStackID;
    int GroupStackCount = 0;
    int MaxGroupStack;

    GroupStackBuff(int id, int maxStack) : GroupStackID(id), MaxGroupStack(maxStack) {}

    void IncreaseGroupsStack() { ++GroupStackCount; }
    void DecreaseGroupStack(int amount);
    bool IsMaxStack() const { return GroupStackCount >= MaxGroupStack; }
};

/// Keeps several buffs of one unit from triggering for a while after one of them has ended. It begins cooled down.
class GroupCooldownBuff {
public:
    int GroupCooldownID;
    float CooldownTime;  // milliseconds
    float TimeRemaining; // milliseconds since it began to cool; despite its name it counts up

    GroupCooldownBuff(int id, float cooldownTime)
        : GroupCooldownID(id), CooldownTime(cooldownTime), TimeRemaining(cooldownTime + 1) {}

    bool IsAlreadyCooldown() const { return CooldownTime <= TimeRemaining; }
    /// Does nothing while it is still cooling.
    void Restart();
    void OnUpdate(float deltaTime);
};

} // namespace game
