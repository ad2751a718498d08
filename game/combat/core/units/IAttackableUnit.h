#pragma once
#include "game/core/TeamId.h"

namespace game {

struct CharacterData;

/// A hero or monster in a battle, as everybody else sees it.
class IAttackableUnit {
public:
    virtual ~IAttackableUnit() = default;
    virtual bool IsDead() const = 0;
    virtual TeamId Team() const = 0;
    virtual const game::CharacterData& CharData() const = 0;
};

} // namespace game
