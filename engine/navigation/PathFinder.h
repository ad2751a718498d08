#pragma once
#include "engine/navigation/NavigationGrid.h"
#include "engine/navigation/Regions.h"

#include <vector>

namespace engine {

enum class PathStatus {
    None,    // there is no ground to start from
    Partial, // ends as near to the goal as one can get
    Complete
};

struct GroundPath {
    PathStatus status = PathStatus::None;
    std::vector<glm::vec2> corners; // without the start; the last is the end

    float LengthFrom(glm::vec2 start) const;
};

/// Finds short ways over a grid, straight wherever the view is free. Keeps its working memory between searches.
///
///     GroundPath path = PathFinder().Find(grid, bot, crate, 0.5f);
class PathFinder {
public:
    /// Start and goal may lie a little inside obstacles; the nearest walkable places are taken then.
    GroundPath Find(const NavigationGrid& grid, glm::vec2 from, glm::vec2 to, float radius);

private:
    struct Node {
        std::uint32_t search = 0; // the one that these values belong to
        int cameFrom = -1;
        float cost = 0;
        bool isDone = false;
    };
    struct Candidate {
        float estimate; // of the whole way through this cell
        int cell;
        bool operator<(const Candidate& other) const { return estimate > other.estimate; }
    };

    const Regions& RegionsFor(const NavigationGrid& grid, float radius);
    void Search(const NavigationGrid& grid, const Regions& connected, int start, int goal);
    void Offer(int cell, int cameFrom, float cost, float rest);
    std::vector<glm::vec2> PullTight(const NavigationGrid& grid, glm::vec2 from, int lastCell, float radius) const;

    std::vector<Regions> regions; // one for each radius that was asked for lately
    std::vector<Node> nodes;
    std::vector<Candidate> open; // a heap
    std::uint32_t search = 0;
};

} // namespace engine
