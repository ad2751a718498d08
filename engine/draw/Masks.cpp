#include "engine/draw/Masks.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

/// Shapes that grow or shrink on the screen must not fill the atlas with a mask for every frame.
float Rounded(float radius) {
    float step = radius < 8 ? 0.25f : radius < 16 ? 0.5f : 1.0f;
    return std::round(radius / step) * step;
}

/// Large glows come in sixteen sizes for each doubling. They have no edge that would show the difference.
float RoundedGlow(float radius) {
    constexpr float finest = 16; // pixels; smaller ones are as exact as other shapes
    if (radius < finest) return std::max(Rounded(radius), 1.0f);
    const float step = std::exp2(std::floor(std::log2(radius))) / 16;
    return std::round(radius / step) * step;
}

std::uint64_t Detail(float radius, int second = 0) {
    return static_cast<std::uint64_t>(radius * 4) << 20 | static_cast<std::uint64_t>(second);
}

/// `coverage(x, y)` is asked for the centre of every pixel.
template <class Coverage>
const AtlasCell& Make(Atlas& atlas, std::uint64_t key, int side, Coverage&& coverage) {
    const AtlasCell& cell = atlas.Add(key, side, side);
    for (int y = 0; y < cell.height; ++y) {
        std::uint32_t* row = atlas.Row(cell.x, cell.y + y);
        for (int x = 0; x < cell.width; ++x) {
            float share = std::clamp(coverage(x + 0.5f, y + 0.5f), 0.0f, 1.0f);
            row[x] = static_cast<std::uint32_t>(share * 255 + 0.5f) * 0x01010101u;
        }
    }
    return cell;
}

/// Of a pixel near the upper left corner of a rounded rectangle at (0, 0).
float CornerCoverage(float x, float y, float radius) {
    if (x < 0 || y < 0) return 0;
    if (x >= radius || y >= radius) return 1;
    return std::clamp(radius - std::hypot(radius - x, radius - y) + 0.5f, 0.0f, 1.0f);
}

} // namespace

float SoftEdge(float share) {
    // Less than half is left at the edge itself, as light falls off.
    float left = 1 - std::clamp(share, 0.0f, 1.0f);
    return std::pow(left * left * (3 - 2 * left), 1.4f);
}

const AtlasCell& FindCorner(Atlas& atlas, float radius) {
    radius = Rounded(radius);
    std::uint64_t key = AtlasKey(AtlasKind::Corner, Detail(radius));
    if (const AtlasCell* known = atlas.Find(key)) return *known;
    return Make(atlas, key, static_cast<int>(std::ceil(radius)),
                [&](float x, float y) { return CornerCoverage(x, y, radius); });
}

const AtlasCell& FindBorderCorner(Atlas& atlas, float radius, int width) {
    radius = Rounded(radius);
    std::uint64_t key = AtlasKey(AtlasKind::BorderCorner, Detail(radius, width));
    if (const AtlasCell* known = atlas.Find(key)) return *known;
    float inset = static_cast<float>(width);
    int side = std::max(static_cast<int>(std::ceil(radius)), width);
    return Make(atlas, key, side, [&](float x, float y) {
        return CornerCoverage(x, y, radius) - CornerCoverage(x - inset, y - inset, std::max(radius - inset, 0.0f));
    });
}

const AtlasCell& FindSoftCorner(Atlas& atlas, float radius, int reach) {
    radius = Rounded(radius);
    std::uint64_t key = AtlasKey(AtlasKind::SoftCorner, Detail(radius, reach));
    if (const AtlasCell* known = atlas.Find(key)) return *known;
    float outside = static_cast<float>(reach);
    return Make(atlas, key, static_cast<int>(std::ceil(radius)) + reach, [&](float x, float y) {
        float beyond = std::hypot(std::max(radius + outside - x, 0.0f), std::max(radius + outside - y, 0.0f)) - radius;
        return SoftEdge((beyond + outside) / (2 * outside));
    });
}

const AtlasCell& FindDot(Atlas& atlas, float radius) {
    radius = std::max(Rounded(radius), 0.5f);
    std::uint64_t key = AtlasKey(AtlasKind::Dot, Detail(radius));
    if (const AtlasCell* known = atlas.Find(key)) return *known;
    float middle = std::ceil(radius + 0.5f);
    return Make(atlas, key, static_cast<int>(middle) * 2,
                [&](float x, float y) { return radius + 0.5f - std::hypot(x - middle, y - middle); });
}

const AtlasCell& FindGlow(Atlas& atlas, float radius) {
    radius = RoundedGlow(radius);
    std::uint64_t key = AtlasKey(AtlasKind::Glow, Detail(radius));
    if (const AtlasCell* known = atlas.Find(key)) return *known;
    float middle = std::ceil(radius);
    return Make(atlas, key, static_cast<int>(middle) * 2, [&](float x, float y) {
        float left = std::max(0.0f, 1 - std::hypot(x - middle, y - middle) / radius);
        return left * left;
    });
}

} // namespace engine
