#pragma once
#include "engine/navigation/GroundShape.h"

#include <glm/vec3.hpp>
#include <vector>

namespace game {

class AttackableUnit;

inline glm::vec2 GroundOf(const glm::vec3& place) {
    return {place.x, place.z};
}

/// What a player sees coming at one moment: telegraphs, shots, monsters and harmful ground.
class Dangers {
public:
    /// `personalSpace`: how near a monster may come.
    Dangers(const AttackableUnit& hero, float personalSpace);

    /// Of standing there so many seconds from now. 0 is safe, and about 1 a certain hit.
    float RiskAt(glm::vec2 place, float seconds) const;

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

    void SeeTelegraphs(const AttackableUnit& hero);
    void SeeFoes(const AttackableUnit& hero);
    void SeeGround();

    float personalSpace;
    std::vector<engine::GroundShape> areas;
    std::vector<Sector> sectors;
    std::vector<Shot> shots;
    std::vector<glm::vec2> monsters;
};

} // namespace game
