#include "engine/core/Random.h"

#include "engine/core/App.h"

#include <glm/geometric.hpp>

namespace engine {
namespace {

struct Generator {
    std::mt19937_64 engine{std::random_device{}()};
};
const PerApp<Generator> generator;

/// Rejection sampling: draws points in the enclosing cube until one lies in the ball.
template <class Point>
Point InUnitBall() {
    while (true) {
        Point point;
        for (int axis = 0; axis < Point::length(); ++axis) point[axis] = Random::Range(-1.0f, 1.0f);
        if (glm::dot(point, point) <= 1) return point;
    }
}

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

glm::vec2 Random::InUnitCircle() {
    return InUnitBall<glm::vec2>();
}

glm::vec3 Random::InUnitSphere() {
    return InUnitBall<glm::vec3>();
}

} // namespace engine
