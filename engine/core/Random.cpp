#include "engine/core/Random.h"

#include "engine/core/App.h"

namespace engine {
namespace {

struct Generator {
    std::mt19937_64 engine{std::random_device{}()};
};
const PerApp<Generator> generator;

} // namespace

void Random::Seed(std::uint64_t seed) {
    generator->engine.seed(seed);
}

double Random::Unit() {
    constexpr double steps = 1ull << 53; // every step is a different double
    return static_cast<double>(generator->engine() >> 11) / steps;
}

float Random::Range(float from, float to) {
    return from + static_cast<float>(Unit() * (to - from));
}

int Random::Range(int from, int end) {
    if (end <= from) return from;
    return from + static_cast<int>(Unit() * (static_cast<double>(end) - from));
}

} // namespace engine
