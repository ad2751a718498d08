#pragma once
#include "engine/draw/Color.h"

namespace engine {

// Light and shadow on everything that is drawn from a description: figures, items, chests.

inline constexpr Color modelInk = Rgb(0x2A1D4E); // outlines, and what colours darken to

constexpr Color Light(const Color& color, float share = 0.25f) {
    return Mix(color, Rgb(0xFFFFFF), share);
}
constexpr Color Dark(const Color& color, float share = 0.35f) {
    return Mix(color, modelInk, share);
}

} // namespace engine
