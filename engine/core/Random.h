#pragma once
#include <cstdint>
#include <random>
#include <vector>

namespace engine {

/// The app's only source of chance: seeded once, and with a fixed seed in tests, so that a run can be repeated.
class Random {
public:
    static void Seed(std::uint64_t seed);

    /// From 0 up to, not including, 1.
    static double Unit();
    static float Range(float from, float to);
    /// From `from` up to, not including, `end`; `from` when there is nothing between.
    static int Range(int from, int end);
    /// True in this share of the cases.
    static bool Chance(double share) { return Unit() < share; }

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
