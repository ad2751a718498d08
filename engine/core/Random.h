#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <random>
#include <vector>

namespace engine {

/// The app's only random number generator. Tests give it a fixed seed, so that a run can be repeated.
class Random {
public:
    static void Seed(std::uint64_t seed);

    /// From 0 up to, not including, 1.
    static double Unit();
    static float Range(float from, float to);
    /// From `from` up to, not including, `end`; `from` when the range is empty.
    static int Range(int from, int end);
    /// True with this probability, a fraction: 0 never succeeds, 1 always does.
    static bool Chance(double probability) { return Unit() < probability; }
    /// A uniformly distributed point at most 1 from the origin.
    static glm::vec2 InUnitCircle();
    static glm::vec3 InUnitSphere();

    template <class T>
    static T& Pick(std::vector<T>& items) {
        return items.at(Range(0, static_cast<int>(items.size())));
    }
    template <class T>
    static const T& Pick(const std::vector<T>& items) {
        return items.at(Range(0, static_cast<int>(items.size())));
    }
    template <class T>
    static void Shuffle(std::vector<T>& items) {
        for (int i = static_cast<int>(items.size()) - 1; i > 0; --i) std::swap(items[i], items[Range(0, i + 1)]);
    }
};

} // namespace engine
