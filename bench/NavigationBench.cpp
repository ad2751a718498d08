/*
 * Times navigation on a grid with random blocks: fifty walkers stepped as one crowd toward a
 * moving hero, and single path searches between random places. Each benchmark builds its own
 * Arena, whose fixed seed repeats the same sequence of blocks and places.
 */
#include "engine/navigation/Crowd.h"

#include <benchmark/benchmark.h>
#include <random>

using namespace engine;

namespace {

constexpr float agentRadius = 0.5f;

/// 60 × 60 cells of 1 with 60 blocks in them.
class Arena {
public:
    Arena() {
        for (int i = 0; i < 60; ++i) {
            grid.Add({.center = AnyPlace(), .halfSize = {Between(0.3f, 2), Between(0.3f, 2)}});
        }
    }

    glm::vec2 AnyPlace() { return {Between(1, 58), Between(1, 58)}; }
    // Draws places until one has room for the agent's radius, so it ends only if the grid has such
    // a place.
    glm::vec2 AnyWalkablePlace() {
        while (true) {
            glm::vec2 place = AnyPlace();
            if (grid.IsWalkable(place, agentRadius)) return place;
        }
    }

    NavigationGrid grid{{.high = {59, 59}, .cellSize = 1}};

private:
    float Between(float low, float high) { return std::uniform_real_distribution<float>(low, high)(random); }
    std::mt19937 random{3};
};

/// The argument: every how many frames something breaks and something else is put up; 0 for never.
void FiftyAgentsChaseAHero(benchmark::State& state) {
    constexpr float frame = 1.0f / 60;
    auto crate = [](glm::vec2 place) { return GroundShape{.center = place, .halfSize = {1, 1}}; };
    Arena arena;
    std::vector<Walker> agents(50);
    Crowd crowd;
    for (Walker& agent : agents) {
        agent.position = arena.AnyWalkablePlace();
        crowd.Add(agent);
    }
    float time = 0;
    int frames = 0;
    auto crateId = arena.grid.Add(crate(arena.AnyPlace()));
    for (auto _ : state) {
        time += frame;
        // An argument of 0 ends the test before the modulo, which would otherwise divide by zero;
        // 1 moves the crate in every frame.
        if (state.range(0) && ++frames % state.range(0) == 0) {
            arena.grid.Remove(crateId);
            crateId = arena.grid.Add(crate(arena.AnyPlace()));
        }
        // Each coordinate swings between 10 and 50, so the hero stays inside the area of the
        // blocks.
        glm::vec2 hero{30 + 20 * std::sin(time * 0.2f), 30 + 20 * std::sin(time * 0.27f + 1)};
        for (Walker& agent : agents) agent.SetDestination(hero);
        crowd.Step(arena.grid, frame);
    }
}

void PathAcrossTheArena(benchmark::State& state) {
    Arena arena;
    PathFinder finder;
    for (auto _ : state) {
        // The random picks of start and goal are timed along with the search.
        benchmark::DoNotOptimize(
            finder.Find(arena.grid, arena.AnyWalkablePlace(), arena.AnyWalkablePlace(), agentRadius));
    }
}

} // namespace

BENCHMARK(FiftyAgentsChaseAHero)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(PathAcrossTheArena)->Unit(benchmark::kMicrosecond);
