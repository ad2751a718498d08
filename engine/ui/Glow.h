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

/// A ray of light that runs out towards its end. 0 degrees point up, 90 to the right.
void DrawFadingRay(Canvas& canvas, glm::vec2 center, float length, float fromDegrees, float toDegrees,
                   const Color& color);

/// Rays from the middle of its rectangle to its edge, behind heroes and prizes.
class Rays final : public Graphic {
public:
    int count = 12;
    float width = 0.4f; // share of the circle that they cover
    float degrees = 0;  // by which they are turned
    float speed = 0;    // degrees a second, clockwise; they also turn while the game is paused
    bool fades = false; // towards their ends
    REFLECT_DERIVED(Rays, Graphic, count, width, degrees, speed, fades)

    void Draw(Canvas& canvas, const Rect& area) override;
    bool HearsPointers() const override { return false; }
};

/// A slanted band of light that crosses its rectangle from left to right as `location` goes from 0 to 1.
class Shine final : public Graphic {
public:
    float location = 0; // at 0 and 1 the band lies just outside
    float width = 70;   // units
    float radius = 28;  // of the corners that it stays within
    REFLECT_DERIVED(Shine, Graphic, location, width, radius)

    void Draw(Canvas& canvas, const Rect& area) override;
    bool HearsPointers() const override { return false; }
    Color StyleColor() const override { return Color{}.Faded(0.4f); }
};

/// A band with folded, notched ends in the colours of one of the theme's boxes: behind the title of a result.
class Ribbon final : public Graphic {
public:
    std::string style = "button.gold";
    REFLECT_DERIVED(Ribbon, Graphic, style)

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
