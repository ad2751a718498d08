#pragma once
#include "engine/core/Destroyable.h"
#include "game/combat/core/stats/CharacterStatus.h"

#include <initializer_list>

namespace game {

class AttackableUnit;

/// Votes on units' statuses that one cause holds. It takes back exactly those, so releasing twice is safe.
class StatusVotes {
public:
    using Flag = CharacterSingleStatus CharacterStatus::*;

    void Add(AttackableUnit& unit, std::initializer_list<Flag> flags);
    void Release();

private:
    struct Vote {
        engine::Ref<AttackableUnit> unit;
        Flag flag;
        int timesCleared;
    };
    std::vector<Vote> votes;
};

} // namespace game
