#pragma once
#include "game/arena/world/bots/BotTask.h"

// What a bot asks of its hero, its target and the match.

namespace arena {

class ArenaBotAbleToAttack : public ArenaBaseBotConditional {
public:
    REFLECT(ArenaBotAbleToAttack)

    TreeResult OnTick() override { return SuccessIf(Hero().CanAttack()); }
};

class ArenaBotCheckTargetIsInRange : public ArenaBaseBotConditional {
public:
    SharedObject target;
    Shared<bool> useCharacterRange; // the hero's sight range, in place of `range`
    Shared<float> range;
    REFLECT(ArenaBotCheckTargetIsInRange, target, useCharacterRange, range)

    TreeResult OnTick() override;
};

/// Whether the hero is that near to the position.
class ArenaBotComparePosition : public ArenaBaseBotConditional {
public:
    Shared<glm::vec3> position;
    Shared<float> compareDistance;
    REFLECT(ArenaBotComparePosition, position, compareDistance)

    TreeResult OnTick() override { return SuccessIf(IsWithin(position, compareDistance)); }
};

/// Throws `std::invalid_argument` for a slot that the hero doesn't have.
class ArenaCharacterActiveSpellReadyCheck : public ArenaBaseBotConditional {
public:
    Shared<int> skillSlot;
    REFLECT(ArenaCharacterActiveSpellReadyCheck, skillSlot)

    TreeResult OnTick() override;
};

class ArenaCharacterStatusCheck : public ArenaBaseBotConditional {
public:
    CharacterStatusType statusType{};
    Shared<bool> checkValue;
    REFLECT(ArenaCharacterStatusCheck, statusType, checkValue)

    TreeResult OnTick() override;
};

/// Whether the target is an entity that is still there and, if it is a character, alive.
class ArenaCheckTargetIsAvailable : public ArenaBaseBotConditional {
public:
    SharedObject target;
    REFLECT(ArenaCheckTargetIsAvailable, target)

    TreeResult OnTick() override;
};

class ArenaGameStateCheck : public engine::TreeCondition {
public:
    Shared<int> state; // a `GameState`; 5 is `Playing`
    REFLECT(ArenaGameStateCheck, state)

    TreeResult OnTick() override;
};

class ArenaLyIsSkill3Active : public ArenaBaseBotConditional {
public:
    REFLECT(ArenaLyIsSkill3Active)

    TreeResult OnTick() override;
};

} // namespace arena
