#pragma once
#include "engine/core/Task.h"
#include "game/world/bots/BotTask.h"

// Tasks of the bosses that leave the fight for a while: the Cococopter into the air, the Potato into the ground. Both
// are untouchable meanwhile.

namespace game {

/// Runs until the copter is up. It never ends for one that flies already, or whose part "Support" has no
/// `CococopterTakeOff`: a tree that may have been interrupted lands first.
class BotCococopterTakeOff : public BaseBotAction {
public:
    engine::Shared<int> animDelay, moveDelay; // milliseconds before the rise, and of the rise
    REFLECT(BotCococopterTakeOff, animDelay, moveDelay)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    bool isComplete = false;
};

/// Chooses a free place `radius` metres away, or the unit's own when it finds none.
class BotCococopterRandomPos : public BaseBotAction {
public:
    engine::Shared<glm::vec3> randomPos;
    engine::Shared<float> radius;
    REFLECT(BotCococopterRandomPos, randomPos, radius)

    void OnStart() override;
};

/// Lands a copter that flies. Runs for `flyInterval` seconds, however long the landing takes.
class BotCococopterFlyToGround : public BaseBotAction {
public:
    engine::Shared<float> flyInterval;
    REFLECT(BotCococopterFlyToGround, flyInterval)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    engine::Task<> Land();

    float timer = 0; // seconds left
};

/// Succeeds at once. The unit is gone 1.1 seconds later, and the tree must wait as long before it lets it rise.
class BotPotatoDive : public BaseBotAction {
public:
    REFLECT(BotPotatoDive)

    void OnStart() override;

private:
    engine::Task<> Dive();
};

/// Comes up `radius` metres from the hero.
class BotPotatoRise : public BaseBotAction {
public:
    engine::Shared<float> radius;
    REFLECT(BotPotatoRise, radius)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    engine::Task<> Rise();

    bool isComplete = false;
};

} // namespace game
