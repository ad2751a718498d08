/*
 * Casts true votes on a unit's flags and remembers each with the flag's count of clearings.
 * Release takes a vote back only if the unit still exists and that count is unchanged.
 */
#include "game/combat/core/stats/StatusVotes.h"

#include "game/combat/core/units/AttackableUnit.h"

namespace game {

void StatusVotes::Add(AttackableUnit& unit, std::initializer_list<Flag> flags) {
    for (Flag flag : flags) {
        CharacterSingleStatus& status = unit.Status().*flag;
        status.AddModifier(true);
        votes.push_back({&unit, flag, status.TimesCleared()});
    }
}

void StatusVotes::Release() {
    // The list is emptied before the loop, so a second call finds nothing to take back.
    for (const Vote& vote : std::exchange(votes, {})) {
        if (!vote.unit) continue;
        CharacterSingleStatus& status = vote.unit->Status().*vote.flag;
        if (status.TimesCleared() == vote.timesCleared) status.RemoveModifier(true);
    }
}

} // namespace game
