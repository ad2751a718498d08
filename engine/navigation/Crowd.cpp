/*
 * Advances walkers over a grid in short sub-steps, each of which first plans paths and then moves
 * bodies. Moving builds a list of close pairs, which steering uses first and the pushing apart
 * uses again afterwards; the grid has the last word on where a walker ends up. Walkers are held by
 * pointer, so they must be removed before they are destroyed.
 */
#include "engine/navigation/Crowd.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

namespace engine {

void Crowd::Add(Walker& walker) {
    walkers.push_back(&walker);
    byPlace.push_back(&walker);
}

void Crowd::Remove(Walker& walker) {
    std::erase(walkers, &walker);
    std::erase(byPlace, &walker);
}

void Crowd::Step(const NavigationGrid& grid, float time) {
    // A frame of 0.12 s becomes three moves of 0.04 s; one of no time makes no move at all.
    constexpr float longestMove = 0.05f; // nobody is fast enough to pass a wall in this time
    int moves = static_cast<int>(std::ceil(time / longestMove));
    for (int i = 0; i < moves; ++i) {
        Plan(grid, time / moves);
        Move(grid, time / moves);
    }
}

void Crowd::Plan(const NavigationGrid& grid, float time) {
    constexpr int mostSearches = 3;
    int searches = 0;
    // A copy, because the member changes within the loop and would shift the indices still to
    // come.
    std::size_t first = firstToPlan;
    for (std::size_t i = 0; i < walkers.size(); ++i) {
        // The remainder also brings a start back into range when it lies past the end or walkers
        // were removed.
        std::size_t index = (first + i) % walkers.size();
        Walker& walker = *walkers[index];
        if (!walker.hasDestination || walker.isStopped) continue;
        walker.pathAge += time;
        walker.PassCorners(grid);
        // Once the searches are used up, the others still age their paths and pass corners; only
        // their new path waits.
        if (searches >= mostSearches || walker.HasGoodPath(grid)) continue;
        walker.FindPath(grid, finder);
        bool wasInView = walker.path.status == PathStatus::Complete && walker.path.corners.size() == 1;
        // A complete path with a single corner costs no search. With the third real one, the next
        // turn begins behind this walker, so nobody is starved.
        if (!wasInView && ++searches == mostSearches) firstToPlan = index + 1;
    }
}

void Crowd::Move(const NavigationGrid& grid, float time) {
    FindNeighbours();
    for (Walker* walker : walkers) walker->ChooseWay(time);
    for (Pair pair : neighbours) {
        pair.a->GoRound(*pair.b);
        pair.b->GoRound(*pair.a);
    }
    for (Walker* walker : walkers) {
        walker->ChangeVelocity(time);
        walker->lastPosition = walker->position;
        walker->position += walker->velocity * time;
    }
    PushApart();
    for (Walker* walker : walkers) {
        auto beside = grid.FindWalkable(walker->position, walker->radius, walker->radius);
        // A crush pushes nobody through a wall.
        if (!beside) beside = grid.FindWalkable(walker->lastPosition, walker->radius, walker->radius);
        if (beside) walker->position = *beside;
        walker->LoseSpeed(walker->position - walker->lastPosition, time);
    }
}

void Crowd::FindNeighbours() {
    constexpr float headroom = 1; // walkers further apart in height don't meet
    // Insertion sort: the order hardly changes between two moves, so this is close to one pass.
    for (std::size_t i = 1; i < byPlace.size(); ++i) {
        for (std::size_t j = i; j > 0 && byPlace[j]->position.x < byPlace[j - 1]->position.x; --j) {
            std::swap(byPlace[j], byPlace[j - 1]);
        }
    }
    neighbours.clear();
    float largest = 0;
    for (Walker* walker : walkers) largest = std::max(largest, walker->radius);
    for (std::size_t i = 0; i < byPlace.size(); ++i) {
        Walker* a = byPlace[i];
        // With the largest radius in it, this bound holds for whoever comes next, so the inner
        // loop can end at the first walker beyond it.
        float farthestRight = a->position.x + a->radius + largest + Walker::sight;
        for (std::size_t j = i + 1; j < byPlace.size() && byPlace[j]->position.x < farthestRight; ++j) {
            Walker* b = byPlace[j];
            if (std::abs(a->height - b->height) > headroom) continue;
            if (glm::distance(a->position, b->position) < a->radius + b->radius + Walker::sight) {
                neighbours.push_back({a, b});
            }
        }
    }
}

void Crowd::PushApart() {
    // Parting one pair may press a walker into another, hence a second round.
    constexpr int rounds = 2;
    constexpr float standing = 0.2f; // share of a push that moves somebody who stands, against a walker
    for (int round = 0; round < rounds; ++round) {
        for (auto [a, b] : neighbours) {
            glm::vec2 between = b->position - a->position;
            float distance = glm::length(between);
            float overlap = a->radius + b->radius - distance;
            if (overlap <= 0) continue;
            // Walkers in the same spot have no direction between them, so they part along x.
            glm::vec2 push = distance > 1e-4f ? between * (overlap / distance) : glm::vec2(overlap, 0);
            bool aStands = a->wantedSpeed == 0, bStands = b->wantedSpeed == 0;
            // For radii of 0.5 and a distance of 0.8 the overlap is 0.2: a standing walker gives
            // way by 0.04, the walking one by 0.16.
            float share = aStands == bStands ? 0.5f : aStands ? standing : 1 - standing;
            a->position -= push * share;
            b->position += push * (1 - share);
        }
    }
}

} // namespace engine
