#pragma once
#include <cstdint>

namespace engine {

/// Chance that stays: a cell of a grid throws the same numbers in the same order in every frame.
class CellDice {
public:
    CellDice(int x, int z, int salt = 0)
        : state(static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(z) * 19349663u ^
                static_cast<std::uint32_t>(salt) * 83492791u) {}

    /// From 0 to 1.
    float Share() {
        state += 0x9E3779B9u;
        std::uint32_t mixed = (state ^ state >> 16) * 0x85EBCA6Bu;
        mixed = (mixed ^ mixed >> 13) * 0xC2B2AE35u;
        return static_cast<float>(mixed >> 16) / 65536;
    }
    float Between(float low, float high) { return low + (high - low) * Share(); }

private:
    std::uint32_t state;
};

} // namespace engine
