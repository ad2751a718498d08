#pragma once
#include "engine/navigation/PathFinder.h"
#include "game/flow/autoplay/Dangers.h"

#include <glm/vec2.hpp>
#include <optional>

namespace game {

class AttackableUnit;
class Spell;

/// Decides where the hero of `Autoplay` walks and when it attacks. Only looks; the fingers are somebody else's.
class Pilot {
public:
    struct Intent {
        glm::vec2 walk{0}; // a direction, or none
        bool attacks = false;
        const AttackableUnit* foe = nullptr; // the nearest
    };

    Intent Fight(const AttackableUnit& hero);
    /// Walks up to the monsters and lets them have their way.
    Intent GiveUp(const AttackableUnit& hero);

    /// Whether the spell would reach that foe from where the hero stands.
    static bool IsWorthCasting(const Spell& spell, const AttackableUnit& foe);

private:
    /// The first direction of the way there; none once it is reached.
    glm::vec2 WayTo(glm::vec2 from, glm::vec2 to);
    glm::vec2 Steer(const AttackableUnit& hero, glm::vec2 wanted, const Dangers& dangers);
    /// From 0 to 1: grows while no monster loses any health.
    float Impatience();
    /// Seconds; grows while the same foes hold out. Somebody who dodged for ever would never finish a great boss's run.
    float Tiredness();

    engine::PathFinder finder;
    float wayToCorner = 0; // metres until the way of the last search turns
    Attention attention;
    glm::vec2 lastWalk{0};
    float lastFoeHealth = 0;
    double lastProgress = 0; // game time
    std::size_t lastFoeCount = 0;
    double lastChange = 0; // of the foes' number
};

} // namespace game
