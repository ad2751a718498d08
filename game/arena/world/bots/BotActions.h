#pragma once
#include "engine/core/Task.h"
#include "game/arena/world/bots/BotTask.h"

// What a bot does. Times are seconds, distances units. An action that stores a result writes it to `storeValue`.

namespace arena {

// Looking

/// Stores the nearest unit that the hero can see and target, or none. Only hard blocks and bushes hide.
class ArenaBotFindAvailableTarget : public ArenaBaseBotAction {
public:
    Shared<bool> useCharacterRange = true; // the hero's sight range, in place of `findRange`
    Shared<float> findRange;
    SharedObject storeValue;
    REFLECT(ArenaBotFindAvailableTarget, useCharacterRange, findRange, storeValue)

    void OnStart() override;
    TreeResult OnTick() override;

protected:
    void FindTarget();

private:
    float searchRange = 0;
};

/// Keeps looking for a while. It succeeds when it finds somebody, and also when its time is up.
class ArenaBotSeekForEnemy : public ArenaBotFindAvailableTarget {
public:
    Shared<float> seekTime;
    Shared<bool> randomSeekTime = false;
    Shared<float> randomSeekTimeMin = 1;
    Shared<float> randomSeekTimeMax = 1;
    REFLECT_DERIVED(ArenaBotSeekForEnemy, ArenaBotFindAvailableTarget, seekTime, randomSeekTime, randomSeekTimeMin,
                    randomSeekTimeMax)

    void OnStart() override;
    TreeResult OnTick() override;
    void OnPaused(bool isPaused) override;

private:
    double endTime = 0;
    double pauseTime = 0;
};

/// Stores the nearest crate in sight, or none.
class ArenaBotFindAvailableCrate : public ArenaBaseBotAction {
public:
    Shared<float> range;
    SharedObject storeValue;
    REFLECT(ArenaBotFindAvailableCrate, range, storeValue)

    TreeResult OnTick() override;
};

// Working out places and directions

class ArenaBotGetCrateAttackPosition : public ArenaBaseBotAction {
public:
    SharedObject targetObject;
    Shared<glm::vec3> storeValue;
    REFLECT(ArenaBotGetCrateAttackPosition, targetObject, storeValue)

    TreeResult OnTick() override;
};

/// Stores the way from the hero to the target.
class ArenaBotGetTargetDirection : public ArenaBaseBotAction {
public:
    SharedObject fromTarget;
    Shared<bool> useNormalize;
    Shared<glm::vec3> storeValue;
    REFLECT(ArenaBotGetTargetDirection, fromTarget, useNormalize, storeValue)

    TreeResult OnTick() override;
};

/// Stores what a player's stick would hold to aim the spell at the target. Fails when the hero has no such spell.
class ArenaBotCalculateSpellCastDirection : public ArenaBaseBotAction {
public:
    SharedObject target;
    Shared<int> spellIndex;
    Shared<glm::vec3> storeValue;
    REFLECT(ArenaBotCalculateSpellCastDirection, target, spellIndex, storeValue)

    TreeResult OnTick() override;
};

/// Stores a whole-numbered point between two corners, or a block near it; see `BotMapHelper::GetWalkablePosition`.
class ArenaSetRandomVector3 : public engine::TreeAction {
public:
    Shared<glm::vec3> minValue;
    Shared<glm::vec3> maxValue;
    Shared<bool> useIntValue; // not read: the point is always rounded up
    Shared<glm::vec3> storeValue;
    REFLECT(ArenaSetRandomVector3, minValue, maxValue, useIntValue, storeValue)

    TreeResult OnTick() override;
};

// Walking. Both walks fail while the hero can't move, and neither stops it when it ends.

class ArenaBotFollowTarget : public ArenaBaseBotAction {
public:
    SharedObject target;
    Shared<float> stopDistance;
    Shared<bool> waitForFinished = true;
    REFLECT(ArenaBotFollowTarget, target, stopDistance, waitForFinished)

    void OnStart() override { Supporter().StartMoving(); }
    TreeResult OnTick() override;
};

/// Succeeds at the end of the path, if that lies within `stopDistance` of the position.
class ArenaBotGoToPosition : public ArenaBaseBotAction {
public:
    Shared<glm::vec3> position;
    Shared<float> stopDistance;
    Shared<bool> waitForFinished = true;
    REFLECT(ArenaBotGoToPosition, position, stopDistance, waitForFinished)

    void OnStart() override { Supporter().StartMoving(); }
    TreeResult OnTick() override;
};

class ArenaBotStopMoving : public ArenaBaseBotAction {
public:
    REFLECT(ArenaBotStopMoving)

    TreeResult OnTick() override;
};

// Fighting. Both succeed whether or not the hero obeys.

class ArenaBotNormalAttackAction : public ArenaBaseBotAction {
public:
    Shared<glm::vec3> attackDirection;
    REFLECT(ArenaBotNormalAttackAction, attackDirection)

    TreeResult OnTick() override;
};

class ArenaBotCastSpell : public ArenaBaseBotAction {
public:
    Shared<int> spellIndex;
    Shared<glm::vec3> selectedDirection;
    REFLECT(ArenaBotCastSpell, spellIndex, selectedDirection)

    TreeResult OnTick() override;
};

/// A timer: sets a flag, succeeds at once, and clears the flag later, even when a newer run has set it again.
class ArenaBotActionTimeCooldown : public ArenaBaseBotAction {
public:
    Shared<float> cooldownTime;
    Shared<bool> randomCooldownTime = false;
    Shared<float> randomCooldownTimeMin = 1;
    Shared<float> randomCooldownTimeMax = 1;
    Shared<bool> storeResult;
    REFLECT(ArenaBotActionTimeCooldown, cooldownTime, randomCooldownTime, randomCooldownTimeMin, randomCooldownTimeMax,
            storeResult)

    TreeResult OnTick() override;

private:
    engine::Task<> HoldFlag(float seconds);
};

} // namespace arena
