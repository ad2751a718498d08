#pragma once
#include "engine/draw/Atlas.h"

#include <cstdint>

namespace engine {

/// What the atlas holds; the kinds keep their keys apart.
enum class AtlasKind : std::uint8_t { Glyph, Picture, Corner, BorderCorner, SoftCorner, Dot, Glow };

constexpr std::uint64_t AtlasKey(AtlasKind kind, std::uint64_t detail) {
    return static_cast<std::uint64_t>(kind) << 60 | detail;
}

// Masks of round things, made when they are first needed. All lengths are pixels. Corners are upper left ones.

const AtlasCell& FindCorner(Atlas& atlas, float radius);
const AtlasCell& FindBorderCorner(Atlas& atlas, float radius, int width);
/// Fades from full to nothing over `2 * reach` pixels; the edge that it softens lies in the middle of them.
const AtlasCell& FindSoftCorner(Atlas& atlas, float radius, int reach);
const AtlasCell& FindDot(Atlas& atlas, float radius);
const AtlasCell& FindGlow(Atlas& atlas, float radius);

/// How much is left of a soft edge: 1 where it begins, 0 where it ends.
float SoftEdge(float share);

} // namespace engine
