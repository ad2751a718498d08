#pragma once
#include "engine/navigation/GroundShape.h"

#include <glm/vec3.hpp>
#include <map>
#include <vector>

namespace game {

class AttackableUnit;

inline glm::vec2 GroundOf(const glm::vec3& place) {
    return {place.x, place.z};
}

/// Nobody reacts at once: each new telegraph or shot goes unnoticed for a moment, some for longer than others.
class Attention {
public:
    float tiredness = 0; // seconds by which it may take longer

    /// Forgets what the last look didn't meet, since its object may come back as something new.
    void LookAgain();
    bool HasNoticed(const void* thing);

private:
    std::map<const void*, double> inSight, inLastSight; // the game time at which each is noticed
};

/// What a player sees coming at one moment: telegraphs, shots, monsters and harmful ground.
class Dangers {
public:
    /// `personalSpace`: how near a monster may come.
    Dangers(const AttackableUnit& hero, float personalSpace, Attention& attention);

    /// Of standing there so many seconds from now. 0 is safe, and about 1 a certain hit.
    float RiskAt(glm::vec2 place, float seconds) const;
    /// Whether it leads into a deadly pit, which no shot is worth. Away from its rim and along it are good ones.
    bool IsDeadlyStep(glm::vec2 from, glm::vec2 to) const;

private:
    struct Sector {
        glm::vec2 center, ahead;
        float radius = 0;
        float leastCosine = -1; // of the angle from `ahead`
    };
    struct Shot {
        glm::vec2 place, velocity;
        float radius = 0;
    };

    void SeeTelegraphs(const AttackableUnit& hero, Attention& attention);
    void SeeFoes(const AttackableUnit& hero, Attention& attention);
    void SeeGround();
    /// Metres to its edge, less than 0 inside.
    float NearestPit(glm::vec2 place) const;

    float personalSpace;
    std::vector<engine::GroundShape> areas;
    std::vector<engine::GroundShape> pits;
    std::vector<Sector> sectors;
    std::vector<Shot> shots;
    std::vector<glm::vec2> monsters;
};

} // namespace game
