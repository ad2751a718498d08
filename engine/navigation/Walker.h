#pragma once
#include "engine/navigation/PathFinder.h"

namespace engine {

/// Somebody who walks over a grid among others. Its owner sets the wishes at any time; a `Crowd` does the rest.
class Walker {
public:
    Walker() { ForgetPath(); }

    static constexpr float sight = 1; // how far ahead it sees others, beyond touching them

    // Wishes
    float speed = 3.5f;
    float acceleration = 50;
    float radius = 0.5f;
    float stoppingDistance = 0; // from the end of the path
    bool isStopped = false;     // keeps its path, but stands

    void SetDestination(glm::vec2 newDestination);
    void ForgetPath();

    // State
    glm::vec2 position{0};
    glm::vec2 velocity{0};
    float height = 0; // those who jump or fly pass over the others

    bool HasDestination() const { return hasDestination; }
    /// The present destination has not been looked for yet.
    bool IsPathPending() const { return hasDestination && plannedDestination != destination; }
    const GroundPath& Path() const { return path; }
    float RemainingDistance() const { return path.LengthFrom(position); }
    /// At the end of its path, or as near as it wants to get.
    bool HasArrived() const;

private:
    friend class Crowd;

    void PassCorners(const NavigationGrid& grid);
    bool HasGoodPath(const NavigationGrid& grid);
    void StretchPath(const NavigationGrid& grid);
    void FindPath(const NavigationGrid& grid, PathFinder& finder);
    void ChooseWay(float time);
    bool IsWaiting(float rest, float time);
    void GoRound(const Walker& other);
    void ChangeVelocity(float time);
    void LoseSpeed(glm::vec2 moved, float time);

    glm::vec2 destination{0};
    bool hasDestination = false;

    GroundPath path; // without the corners that it has passed
    glm::vec2 plannedDestination{0};
    bool isStretched = false; // the destination moved on behind the last corner
    float pathAge = 0;
    std::uint32_t gridVersion = 0;

    float nearest = 0; // least distance to the end since it last fell back
    float delay = 0;   // since it last got nearer

    glm::vec2 way{0}; // unit vector along the path, none while it stands
    float wantedSpeed = 0;
    glm::vec2 detour{0}; // to get round the others
    glm::vec2 lastPosition{0};
};

} // namespace engine
