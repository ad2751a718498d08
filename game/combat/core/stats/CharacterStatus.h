#pragma once
#include <cstdint>
#include <vector>

namespace game {

enum class LogicalOperation : std::uint8_t { Undefined, And, Or };

/// A flag that several causes can hold at once: each adds a vote when it begins and removes that vote when it ends.
class CharacterSingleStatus {
public:
    bool BaseValue = false;
    LogicalOperation Operation = LogicalOperation::Or; // how the votes combine with the base value

    CharacterSingleStatus() = default;
    CharacterSingleStatus(bool baseValue, LogicalOperation operation) : BaseValue(baseValue), Operation(operation) {}

    bool GetValue() const;
    const std::vector<bool>& Modifiers() const { return modifiers; }

    void AddModifier(bool vote) { modifiers.push_back(vote); }
    /// Removes one equal vote, if there is one.
    void RemoveModifier(bool vote);
    void ClearModifier();
    /// Tells a cause that its votes were cleared, so that it doesn't remove those of a later one.
    int TimesCleared() const { return timesCleared; }
    void SetBaseValue(bool baseValue, LogicalOperation operation);

private:
    std::vector<bool> modifiers;
    int timesCleared = 0;
};

/// What a unit may do or suffer right now. Each flag holds while it has a true vote.
class CharacterStatus {
public:
    CharacterSingleStatus Stun;
    CharacterSingleStatus IgnoreStun;
    CharacterSingleStatus IgnoreKnockBack;
    CharacterSingleStatus IgnoreDamage;
    CharacterSingleStatus LockMovement;
    CharacterSingleStatus LockRotation;
    CharacterSingleStatus HasBodyShield;
    CharacterSingleStatus HasHeadshot;

    void Clear() { *this = {}; }
};

} // namespace game
