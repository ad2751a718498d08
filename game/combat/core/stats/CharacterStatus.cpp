/*
 * Combines a base value with votes into one flag, worked out anew at each query. With And, one
 * false vote makes it false; with Or, one true vote makes it true; with Undefined, the votes have
 * no effect. Equal votes are interchangeable, so removing one leaves the others in force.
 */
#include "game/combat/core/stats/CharacterStatus.h"

#include <algorithm>

namespace game {

bool CharacterSingleStatus::GetValue() const {
    bool value = BaseValue;
    for (bool vote : modifiers) {
        if (Operation == LogicalOperation::And) value = value && vote;
        if (Operation == LogicalOperation::Or) value = value || vote;
    }
    return value;
}

void CharacterSingleStatus::RemoveModifier(bool vote) {
    auto found = std::find(modifiers.begin(), modifiers.end(), vote);
    if (found != modifiers.end()) modifiers.erase(found);
}

void CharacterSingleStatus::ClearModifier() {
    modifiers.clear();
    ++timesCleared;
}

void CharacterSingleStatus::SetBaseValue(bool baseValue, LogicalOperation operation) {
    BaseValue = baseValue;
    Operation = operation;
}

} // namespace game
