/*
 * Paints a night landscape from constant tables and the clock. Each call of `Draw` makes a
 * short-lived `Scenery`, which paints from back to front, so that later shapes cover earlier ones.
 * Nothing is kept between frames: blinking eyes and drifting fireflies are computed from the
 * current time alone. Places are fixed units around the middle of the lower edge, while the sky
 * fills the whole area and the hills widen with it.
 */
#include "game/flow/NightOrchard.h"

#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

using namespace engine;

namespace game {
namespace {

// Places are units from the middle of the picture's lower edge, x to the right and y upwards.

struct Hill {
    // The highest point of the ellipse; its middle lies `radii.y` lower. The first far hill has
    // its top at 640 and its middle at 220.
    glm::vec2 top;
    glm::vec2 radii;
    Paint paint;
};
constexpr Hill farHills[]{
    {{-420, 640}, {760, 420}, {Rgb(0x6A5AD8), Rgb(0x3F3A9C)}},
    {{460, 580}, {820, 400}, {Rgb(0x5C50C6), Rgb(0x3A368F)}},
};
constexpr Hill nearHills[]{
    {{-380, 400}, {900, 360}, {Rgb(0x3B3A93), Rgb(0x24265F)}},
    {{520, 360}, {900, 330}, {Rgb(0x35358A), Rgb(0x20235A)}},
};
constexpr float hillsWidth = 2200; // units that they cover; in a wider window they are wider
constexpr Hill meadow{{0, 210}, {1500, 330}, {Rgb(0x252A66), Rgb(0x10142B)}};

struct Fruit {
    glm::vec2 place; // from the middle of the crown, in shares of its radius
    Color color;
    float wakes = 0; // seconds by which it blinks later than the others
};
constexpr Color mango = Rgb(0xFFB03A);
constexpr Color dragonFruit = Rgb(0xFF5F8F);
constexpr Color mangosteen = Rgb(0xA968F0);
constexpr Color lime = Rgb(0x7BE08A);

struct Tree {
    glm::vec2 foot;
    float height; // of the trunk
    float crown;  // its radius
    Paint leaves;
    std::vector<Fruit> fruits;
};

// Built at the first call and then shared. `Draw` picks trees by index: the first two stand behind
// the near hills, the last two in front of them, so the order here matters.
const std::vector<Tree>& Trees() {
    static const Paint distant{Rgb(0x4A46AE), Rgb(0x302F80)};
    static const Paint close{Rgb(0x2F3585), Rgb(0x191D4C)};
    static const std::vector<Tree> trees{
        {{-330, 590}, 70, 74, distant, {{{-0.3f, 0.1f}, mango, 1.1f}, {{0.45f, -0.2f}, mango, 2.9f}}},
        {{360, 545}, 76, 84, distant, {{{0.1f, 0.25f}, lime, 0.4f}, {{-0.5f, -0.25f}, dragonFruit, 3.7f}}},
        {{-455, 330},
         250,
         200,
         close,
         {{{0.1f, 0.35f}, dragonFruit, 0.2f}, {{0.62f, -0.12f}, mango, 2.3f}, {{-0.05f, -0.5f}, mangosteen, 4.1f}}},
        {{470, 300},
         230,
         215,
         close,
         {{{-0.15f, 0.3f}, mangosteen, 1.6f}, {{-0.62f, -0.2f}, lime, 3.2f}, {{0, -0.55f}, mango, 0.8f}}},
    };
    return trees;
}

constexpr float blinkEvery = 5; // seconds
constexpr float blinkLength = 0.16f;

/// Draws around the middle of the lower edge.
class Scenery {
public:
    Scenery(Canvas& canvas, const Rect& area) : canvas(canvas), area(area) {}

    void Draw() const {
        DrawSky();
        for (const Hill& hill : farHills) DrawHill(hill);
        DrawTree(Trees()[0]);
        DrawTree(Trees()[1]);
        for (const Hill& hill : nearHills) DrawHill(hill);
        DrawTree(Trees()[2]);
        DrawTree(Trees()[3]);
        DrawHill(meadow);
        DrawFireflies();
    }

private:
    // Turns a place with y upwards into canvas coordinates with y downwards. In an area of 1080 by
    // 1920 at the origin, {0, 1040} becomes {540, 880}.
    glm::vec2 At(glm::vec2 place) const { return {area.x + area.width / 2 + place.x, area.y + area.height - place.y}; }

    void DrawSky() const {
        canvas.FillRect(area, {Rgb(0x171A45), Rgb(0x6C55D9)});
        for (int star = 1; star <= 60; ++star) {
            // Two steps without a common measure spread points evenly and without a pattern.
            const glm::vec2 share = glm::fract(glm::vec2(0.754878f, 0.569840f) * static_cast<float>(star));
            // Stars keep to the upper 60% of the area. Their sizes and strengths follow from the
            // number too: radii run from 1.2 to 4.2, and alpha is 60, 110 or 160.
            const glm::vec2 place{area.x + share.x * area.width, area.y + share.y * area.height * 0.6f};
            canvas.FillCircle(place, 1.2f + static_cast<float>(star % 4), Rgb(0xDDE3FF, 60 + star % 3 * 50));
        }
        const glm::vec2 moon = At({0, 1040});
        canvas.Glow(moon, 820, Rgb(0xA58BFF, 110));
        canvas.Glow(moon, 520, Rgb(0xFFE9B8, 90));
        canvas.FillCircle(moon, 300, {Rgb(0xFFF6D6), Rgb(0xF4CFA0)});
        canvas.FillCircle(moon + glm::vec2(-120, -70), 46, Rgb(0xE9C79A, 90));
        canvas.FillCircle(moon + glm::vec2(130, 60), 62, Rgb(0xE2BC94, 90));
        canvas.FillCircle(moon + glm::vec2(60, -170), 28, Rgb(0xE9C79A, 90));
    }

    void DrawHill(const Hill& hill) const {
        // Stretches sideways only. In an area 3300 units wide the factor is 1.5, so a radius of
        // 760 becomes 1140; up to 2200 units it stays as it is.
        const float halfWidth = hill.radii.x * std::max(1.0f, area.width / hillsWidth);
        const glm::vec2 middle = At(hill.top - glm::vec2(0, hill.radii.y));
        canvas.FillEllipse(middle, {halfWidth, hill.radii.y}, hill.paint);
        // Below its middle, where the ellipse would get narrow again.
        const float depth = area.y + area.height - middle.y;
        canvas.FillRect({middle.x - halfWidth, middle.y, halfWidth * 2, depth}, hill.paint.bottom);
    }

    void DrawTree(const Tree& tree) const {
        // Half the trunk's width at the foot, narrowing to half of that at the fork. A crown of
        // 200 gives a trunk 80 wide below and 40 above.
        const float width = tree.crown * 0.2f;
        const glm::vec2 foot = At(tree.foot);
        const glm::vec2 fork = foot - glm::vec2(0, tree.height);
        const Color bark = tree.leaves.bottom;
        canvas.FillConvex({foot + glm::vec2(-width, 0), fork + glm::vec2(-width / 2, 0), fork + glm::vec2(width / 2, 0),
                           foot + glm::vec2(width, 0)},
                          bark);

        // The crown's middle lies 0.7 of its radius above the fork, and the lowest tuft reaches
        // 0.83 below that middle, so the leaves hide the trunk's upper end.
        const glm::vec2 crown = fork - glm::vec2(0, tree.crown * 0.7f);
        // Each is an offset in x and y and a radius, in shares of the crown's radius. Here y
        // counts downwards, unlike in `Fruit::place`, which is turned round below.
        constexpr glm::vec3 tufts[]{{-0.62f, 0.25f, 0.55f},
                                    {0.62f, 0.22f, 0.58f},
                                    {-0.35f, -0.42f, 0.58f},
                                    {0.4f, -0.4f, 0.55f},
                                    {0, 0.05f, 0.78f}};
        for (const glm::vec3& tuft : tufts) {
            canvas.FillCircle(crown + glm::vec2(tuft) * tree.crown, tuft.z * tree.crown, tree.leaves);
        }
        for (const Fruit& fruit : tree.fruits) {
            DrawFruit(crown + glm::vec2(fruit.place.x, -fruit.place.y) * tree.crown, tree.crown * 0.19f, fruit);
        }
    }

    void DrawFruit(glm::vec2 middle, float radius, const Fruit& fruit) const {
        // The order matters: the body covers the lower end of the stalk and lies on the glow, and
        // the eyes come last.
        canvas.Glow(middle, radius * 2.6f, fruit.color.Faded(0.45f));
        canvas.Line(middle - glm::vec2(0, radius * 1.5f), middle, radius * 0.2f, Rgb(0x14173A));
        canvas.FillCircle(middle, radius, {Mix(fruit.color, {}, 0.25f), Mix(fruit.color, Rgb(0x2A1B5E), 0.35f)});
        canvas.FillEllipse(middle + glm::vec2(radius * 0.35f, -radius * 1.1f), {radius * 0.45f, radius * 0.2f},
                           Rgb(0x63E8A8), -25);

        // The remainder is taken before the conversion to float, so a clock that has run for long
        // doesn't lose its fractions. With `wakes` at 1.1, the eyes are shut from 3.9 to 4.06 s
        // and again every 5 s.
        const float time = static_cast<float>(std::fmod(Time::Now() + fruit.wakes, blinkEvery));
        const float open = time < blinkLength ? 0.12f : 1;
        for (float side : {-1.0f, 1.0f}) {
            const glm::vec2 eye = middle + glm::vec2(side * radius * 0.38f, -radius * 0.05f);
            canvas.FillEllipse(eye, {radius * 0.2f, radius * 0.27f * open}, Rgb(0x1A1333), side * -14);
            // `open` is either exactly 1 or 0.12, so the comparison is exact. A shut eye is a flat
            // line and has no glint.
            if (open == 1) canvas.FillCircle(eye - glm::vec2(-1, 1) * radius * 0.07f, radius * 0.08f, Color{});
        }
    }

    void DrawFireflies() const {
        const float now = static_cast<float>(std::fmod(Time::Now(), 3600));
        for (int fly = 0; fly < 14; ++fly) {
            const float own = static_cast<float>(fly);
            // Computed from the number, so each firefly has the same home in every frame without
            // being stored. Number 3 gets x = 1191 mod 1000 - 500 = -309 and y = 120 + 633 mod 620
            // = 133.
            const glm::vec2 home{std::fmod(own * 397, 1000.0f) - 500, 120 + std::fmod(own * 211, 620.0f)};
            const glm::vec2 drift{40 * std::sin(now * 0.5f + own), 26 * std::sin(now * 0.8f + own * 2)};
            // Swings between 0.1 and 1, so a firefly dims but doesn't vanish.
            const float light = 0.55f + 0.45f * std::sin(now * 1.7f + own * 3);
            canvas.Glow(At(home + drift), 26, Rgb(0xFFE27A).Faded(0.7f * light));
            canvas.FillCircle(At(home + drift), 4, Rgb(0xFFF4C2).Faded(light));
        }
    }

    Canvas& canvas;
    // Refers to the caller's rectangle, as `canvas` does to its canvas, so a `Scenery` mustn't
    // outlive the call that made it.
    const Rect& area;
};

} // namespace

void NightOrchard::Draw(Canvas& canvas, const Rect& area) {
    Scenery(canvas, area).Draw();
}

} // namespace game
