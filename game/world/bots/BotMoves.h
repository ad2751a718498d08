#pragma once
#include "game/world/bots/BotTask.h"

// Tasks that walk, turn, stop and choose places. Distances are metres on the ground.

namespace game {

/// Fails while the unit can't move.
class BotGoToPosition : public BaseBotAction {
public:
    engine::Shared<glm::vec3> position;
    engine::Shared<float> stopDistance;
    REFLECT(BotGoToPosition, position, stopDistance)

    void OnStart() override;
    engine::TreeResult OnTick() override;
};

/// Chases the hero. Fails without one, and while the unit can't move.
class FollowMainCharacter : public BaseBotAction {
public:
    engine::Shared<float> stopDistance;
    engine::Shared<float> overrideSpeed; // metres a second; 0: the unit's own
    REFLECT(FollowMainCharacter, stopDistance, overrideSpeed)

    void OnStart() override;
    engine::TreeResult OnTick() override;

protected:
    virtual float ChaseSpeed() const { return *overrideSpeed > 0 ? *overrideSpeed : MoveSpeed(); }
    /// One tick of the chase, with a hero and a unit that can move.
    virtual engine::TreeResult Chase(const AttackableUnit& hero);

private:
    engine::Ref<AttackableUnit> mainCharacter;
};

/// Also succeeds after `interval` seconds of chasing.
class FollowMainCharacterByTime : public FollowMainCharacter {
public:
    engine::Shared<float> interval;
    REFLECT_DERIVED(FollowMainCharacterByTime, FollowMainCharacter, interval)

    void OnStart() override;

protected:
    engine::TreeResult Chase(const AttackableUnit& hero) override;

private:
    float timer = 0;
};

class FaceToMainCharacter : public BaseBotAction {
public:
    REFLECT(FaceToMainCharacter)

    engine::TreeResult OnTick() override;
};

class BotIdle : public BaseBotAction {
public:
    REFLECT(BotIdle)

    void OnStart() override;
};

class BotStopMoving : public BotIdle {
public:
    REFLECT(BotStopMoving)
};

/// Draws a place within `randomRange` of the unit along each axis.
class BotRandomPositionAround : public BaseBotAction {
public:
    engine::Shared<glm::vec3> randomRange, targetVariable;
    REFLECT(BotRandomPositionAround, randomRange, targetVariable)

    engine::TreeResult OnTick() override;
};

class FindCenterOfMap : public BaseBotAction {
public:
    engine::Shared<glm::vec3> outputValue;
    REFLECT(FindCenterOfMap, outputValue)

    engine::TreeResult OnTick() override;
};

/// The middle of the current floor's level.
glm::vec3 CenterOfMap();

} // namespace game
