#pragma once
#include "engine/navigation/Walker.h"

#include <vector>

namespace engine {

/// Moves walkers together: they follow their paths, go round each other, and never stand in one another or in a wall.
class Crowd {
public:
    void Add(Walker& walker);
    void Remove(Walker& walker);

    void Step(const NavigationGrid& grid, float time);

private:
    struct Pair {
        Walker* a;
        Walker* b;
    };

    void Plan(const NavigationGrid& grid, float time);
    void Move(const NavigationGrid& grid, float time);
    void FindNeighbours();
    void PushApart();

    std::vector<Walker*> walkers;
    std::vector<Walker*> byPlace; // the same, sorted along x
    std::vector<Pair> neighbours;
    std::size_t firstToPlan = 0; // searches are spread over frames, in turn
    PathFinder finder;
};

} // namespace engine
