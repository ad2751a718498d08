#include "engine/navigation/Walker.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

constexpr float oldPath = 0.5f;   // seconds after which a path is looked at again
constexpr float youngPath = 0.1f; // until then not even a moved destination asks for a new one

glm::vec2 UnitOf(glm::vec2 vector) {
    float length = glm::length(vector);
    return length > 1e-5f ? vector / length : glm::vec2(0);
}

glm::vec2 LeftOf(glm::vec2 direction) {
    return {-direction.y, direction.x};
}

} // namespace

void Walker::SetDestination(glm::vec2 newDestination) {
    hasDestination = true;
    destination = newDestination;
}

void Walker::ForgetPath() {
    hasDestination = false;
    path = {};
    plannedDestination = glm::vec2(std::numeric_limits<float>::infinity());
    pathAge = oldPath;
}

bool Walker::HasArrived() const {
    constexpr float closeEnough = 0.01f;
    return hasDestination && !IsPathPending() && path.status != PathStatus::None &&
           RemainingDistance() <= stoppingDistance + closeEnough;
}

/// Goes for the next corner as soon as it can be seen.
void Walker::PassCorners(const NavigationGrid& grid) {
    constexpr float atCorner = 0.1f;
    while (path.corners.size() > 1 &&
           (glm::distance(position, path.corners[0]) < atCorner || grid.IsFree(position, path.corners[1], radius))) {
        path.corners.erase(path.corners.begin());
    }
}

bool Walker::HasGoodPath(const NavigationGrid& grid) {
    if (IsPathPending()) StretchPath(grid);
    if (IsPathPending()) return pathAge < (path.status == PathStatus::Partial ? oldPath : youngPath);
    if (pathAge < oldPath) return true;
    bool isSameGrid = gridVersion == grid.Version();
    if (!isSameGrid || isStretched || path.corners.empty()) return false;
    // Others may have pushed it off its way.
    if (!grid.IsFree(position, path.corners[0], radius)) return false;
    pathAge = 0;
    return true;
}

/// A destination that is still in view from the last corner needs no new search.
void Walker::StretchPath(const NavigationGrid& grid) {
    if (path.status != PathStatus::Complete) return;
    std::size_t count = path.corners.size();
    glm::vec2 lastCorner = count > 1 ? path.corners[count - 2] : position;
    if (!grid.IsFree(lastCorner, destination, radius)) return;
    path.corners.back() = destination;
    plannedDestination = destination;
    isStretched = count > 1;
}

void Walker::FindPath(const NavigationGrid& grid, PathFinder& finder) {
    path = finder.Find(grid, position, destination, radius);
    plannedDestination = destination;
    isStretched = false;
    pathAge = 0;
    gridVersion = grid.Version();
}

void Walker::ChooseWay(float time) {
    way = detour = glm::vec2(0);
    wantedSpeed = 0;
    if (isStopped || !hasDestination || path.corners.empty()) return;
    float rest = RemainingDistance() - stoppingDistance;
    if (rest <= 0 || IsWaiting(rest, time)) return;
    way = UnitOf(path.corners[0] - position);
    float brakingSpeed = std::sqrt(2 * acceleration * rest);
    wantedSpeed = std::min({speed, brakingSpeed, rest / time});
}

/// Behind a crowd that doesn't give way it stands for a while before it tries again.
bool Walker::IsWaiting(float rest, float time) {
    constexpr float progress = 0.1f;
    constexpr float patience = 1;
    constexpr float pause = 2;
    delay += time;
    bool isNearer = rest < nearest - progress;
    bool fellBack = rest > nearest + radius;
    if (isNearer || fellBack || delay > patience + pause) {
        nearest = rest;
        delay = 0;
    }
    return delay > patience;
}

/// Turns aside for somebody who stands or dawdles in the way.
void Walker::GoRound(const Walker& other) {
    glm::vec2 offset = other.position - position;
    float touching = radius + other.radius;
    float aside = glm::dot(offset, LeftOf(way));
    bool isInTheWay = glm::dot(offset, way) > 0 && std::abs(aside) < touching;
    if (!isInTheWay || glm::dot(other.velocity, way) > wantedSpeed * 0.7f) return;
    float nearness = 1 - (glm::length(offset) - touching) / sight;
    detour += LeftOf(way) * (aside > 0 ? -nearness : nearness);
}

void Walker::ChangeVelocity(float time) {
    glm::vec2 change = UnitOf(way + detour) * wantedSpeed - velocity;
    float most = acceleration * time;
    float length = glm::length(change);
    velocity += length > most ? change * (most / length) : change;
}

/// Keeps only as much velocity as others and walls let through.
void Walker::LoseSpeed(glm::vec2 moved, float time) {
    float wanted = glm::dot(velocity, velocity) * time;
    if (wanted > 0) velocity *= std::clamp(glm::dot(moved, velocity) / wanted, 0.0f, 1.0f);
}

} // namespace engine
