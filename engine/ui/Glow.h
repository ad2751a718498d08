#pragma once
#include "engine/ui/Graphic.h"

namespace engine {

/// Soft light or shadow around its rectangle: behind what a player should look at first.
class Glow final : public Graphic {
public:
    float radius = 60;
    float feather = 70;  // units over which it runs out
    bool isLight = true; // false covers what lies behind
    REFLECT_DERIVED(Glow, Graphic, radius, feather, isLight)

    void Draw(Canvas& canvas, const Rect& area) override;
    bool HearsPointers() const override { return false; }
};

/// Rays from the middle of its rectangle to its edge, behind heroes and prizes.
class Rays final : public Graphic {
public:
    int count = 12;
    float width = 0.4f; // share of the circle that they cover
    float degrees = 0;  // by which they are turned
    REFLECT_DERIVED(Rays, Graphic, count, width, degrees)

    void Draw(Canvas& canvas, const Rect& area) override;
    bool HearsPointers() const override { return false; }
};

/// Specks of light, scattered anew for each size but always the same for one.
class Specks final : public Graphic {
public:
    int count = 26;
    float size = 4; // the radius of the largest
    REFLECT_DERIVED(Specks, Graphic, count, size)

    void Draw(Canvas& canvas, const Rect& area) override;
    bool HearsPointers() const override { return false; }
};

} // namespace engine
