/*
 * Draws weapons, tools and other items as flat shapes with an ink edge, from coordinates in shares
 * of the holder's height. DrawItem puts the canvas, the look and the place into an ItemPen and
 * hands it to the function for the look's shape. That function lays its pieces from back to front,
 * since later ones cover earlier ones. The pen turns points into canvas coordinates, and
 * FillOutlined widens convex pieces for their edge. BoundsOf answers from a table kept apart from
 * the drawings, so the two have to be changed together.
 */
#include "engine/models/ItemPainter.h"

#include "engine/draw/Canvas.h"
#include "engine/models/Shades.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>

namespace engine {
namespace {

constexpr Color wood = Rgb(0x9A6238);
constexpr Color steel = Rgb(0x6E7AA8);
constexpr float sharpest = 2.5f; // times the outline's width that it may stand out at a sharp corner

/// Draws pieces whose points are given along and across the item, in shares of the holder's height.
class ItemPen {
public:
    // Thicknesses are measured by `across` alone, so widths, radii and edges stay the same when
    // only `along` gets shorter.
    ItemPen(Canvas& canvas, const ItemLook& look, const ItemPlace& place, const Tinge& tint)
        : canvas(canvas), place(place), tint(tint), size(look.size), unit(glm::length(place.across)) {}

    // With the grip at (100, 50), `along` (80, 0), `across` (0, -80) and size 1, the point (0.5,
    // 0.1) lands at (140, 42).
    glm::vec2 At(glm::vec2 point) const { return place.grip + (place.along * point.x + place.across * point.y) * size; }
    // Takes at most 12 points, the room in `corners`, and they must form a convex shape. The
    // longest list here has seven.
    void Piece(std::initializer_list<glm::vec2> points, const Paint& paint) {
        std::array<glm::vec2, 12> corners;
        std::size_t count = 0;
        for (glm::vec2 point : points) corners[count++] = At(point);
        // Half of the outline's width goes outside the piece. It is not multiplied by `size`, so a
        // bigger item keeps the same line width.
        FillOutlined(canvas, {corners.data(), count}, place.outline / 2 * unit, tint(modelInk), tint(paint));
    }
    // A wider ink line below the coloured one leaves half an outline on either side: with size 2,
    // width 0.05 and outline 0.035 the ink is 0.135 wide and the colour 0.1, both times `unit`.
    void Bar(glm::vec2 from, glm::vec2 to, float width, const Color& color) {
        canvas.Line(At(from), At(to), (width * size + place.outline) * unit, tint(modelInk));
        canvas.Line(At(from), At(to), width * size * unit, tint(color));
    }
    void Stroke(glm::vec2 from, glm::vec2 to, float width, const Color& color) {
        canvas.Line(At(from), At(to), width * size * unit, tint(color));
    }
    void Ball(glm::vec2 center, float radius, const Paint& paint) {
        canvas.FillCircle(At(center), (radius * size + place.outline / 2) * unit, tint(modelInk));
        canvas.FillCircle(At(center), radius * size * unit, tint(paint));
    }
    void Shine(glm::vec2 center, float radius, const Color& color) {
        canvas.Glow(At(center), radius * size * unit, tint(color));
    }

private:
    Canvas& canvas;
    // This and the tinge are references and must outlive the pen. DrawItem keeps its pen only
    // during the call, so temporaries will do as its arguments.
    const ItemPlace& place;
    const Tinge& tint;
    float size;
    float unit;
};

/// Metal and glass catch more light than cloth and skin.
Color Shiny(const Color& color) {
    return Light(color, 0.45f);
}

// `length` is where the edges start to run together, 0.12 before the tip, and `width` is half the
// blade's width: a sword with 0.68 and 0.06 ends at 0.8 and is 0.12 wide.
void DrawBlade(ItemPen& pen, const ItemLook& look, float length, float width) {
    pen.Piece({{0.08f, -width}, {length, -width}, {length + 0.12f, 0}, {length, width}, {0.08f, width}},
              Paint(look.color, Dark(look.color)));
    pen.Piece({{0.1f, 0}, {length + 0.04f, 0}, {length, width * 0.8f}, {0.1f, width * 0.8f}}, Shiny(look.color));
    // Guard and handle come last and hide the blade's straight end. The guard grows with the
    // blade's width and reaches 0.156 to either side on a sword.
    pen.Bar({0.08f, -width * 2.6f}, {0.08f, width * 2.6f}, 0.06f, look.accent);
    pen.Bar({-0.1f, 0}, {0.05f, 0}, 0.05f, wood);
}

void DrawAxe(ItemPen& pen, const ItemLook& look) {
    pen.Bar({-0.12f, 0}, {0.6f, 0}, 0.05f, wood);
    pen.Piece({{0.36f, 0.04f}, {0.62f, 0.04f}, {0.7f, 0.24f}, {0.5f, 0.3f}, {0.3f, 0.24f}},
              Paint(Shiny(look.color), Dark(look.color)));
    pen.Ball({0.5f, 0}, 0.05f, look.accent);
}

void DrawHammer(ItemPen& pen, const ItemLook& look) {
    pen.Bar({-0.12f, 0}, {0.55f, 0}, 0.06f, wood);
    pen.Piece({{0.42f, -0.22f}, {0.72f, -0.22f}, {0.72f, 0.22f}, {0.42f, 0.22f}},
              Paint(Shiny(look.color), Dark(look.color)));
    pen.Bar({0.57f, -0.2f}, {0.57f, 0.2f}, 0.05f, look.accent);
}

void DrawSpear(ItemPen& pen, const ItemLook& look) {
    pen.Bar({-0.35f, 0}, {0.7f, 0}, 0.045f, wood);
    pen.Piece({{0.66f, -0.08f}, {0.98f, 0}, {0.66f, 0.08f}}, Paint(Shiny(look.color), Dark(look.color)));
    pen.Bar({0.66f, -0.06f}, {0.66f, 0.06f}, 0.05f, look.accent);
}

void DrawStaff(ItemPen& pen, const ItemLook& look) {
    pen.Bar({-0.4f, 0}, {0.55f, 0}, 0.05f, wood);
    // The glow lies below the ball and reaches to 0.97 along the staff, further than the 0.8 of
    // its bounds, which leave it out.
    pen.Shine({0.65f, 0}, 0.32f, look.accent.Faded(0.55f));
    pen.Ball({0.65f, 0}, 0.1f, Paint(Shiny(look.accent), look.accent));
}

void DrawCane(ItemPen& pen, const ItemLook& look) {
    pen.Bar({-0.05f, 0}, {0.62f, 0}, 0.045f, look.color);
    pen.Ball({-0.08f, 0}, 0.07f, look.accent);
}

void DrawBow(ItemPen& pen, const ItemLook& look) {
    // Three straight bars bend away from the string: the middle one stands at 0.08, ahead of the
    // grip, and both ends come back to -0.12, where the string joins them.
    pen.Bar({-0.12f, -0.42f}, {0.08f, -0.22f}, 0.05f, look.color);
    pen.Bar({0.08f, -0.22f}, {0.08f, 0.22f}, 0.06f, look.color);
    pen.Bar({0.08f, 0.22f}, {-0.12f, 0.42f}, 0.05f, look.color);
    pen.Bar({-0.12f, -0.42f}, {-0.12f, 0.42f}, 0.008f, Rgb(0xF5F7FF));
    pen.Bar({-0.12f, 0}, {0.3f, 0}, 0.025f, look.accent);
}

struct GunShape {
    // All four are shares of the holder's height. What an initializer leaves out is 0, so a gun
    // without `stock` is drawn without one.
    float barrel; // length
    float caliber;
    float body;
    float stock;
};

void DrawGun(ItemPen& pen, const ItemLook& look, const GunShape& gun) {
    float high = gun.caliber;
    if (gun.stock > 0) pen.Piece({{-gun.stock, -0.1f}, {0, -0.04f}, {0, 0.05f}, {-gun.stock, 0.03f}}, wood);
    pen.Piece({{-0.04f, -0.14f}, {0.05f, -0.14f}, {0.08f, 0}, {0, 0}}, Dark(steel));
    // The barrel runs from 0.2 to 1.2 calibers and is thus one caliber thick, while the body
    // reaches up to 1.5. The cannon's 0.2 gives a barrel from 0.04 to 0.24 and a body up to 0.3.
    pen.Piece({{0, high * 0.2f}, {gun.barrel, high * 0.2f}, {gun.barrel, high * 1.2f}, {0, high * 1.2f}},
              Paint(Shiny(steel), steel));
    // Covers the inner ends of stock, grip and barrel, and so has to come after them.
    pen.Piece({{-0.04f, -0.03f}, {gun.body, -0.03f}, {gun.body, high * 1.5f}, {-0.04f, high * 1.5f}},
              Paint(Shiny(look.color), Dark(look.color)));
    pen.Bar({gun.body * 0.25f, high * 0.7f}, {gun.body * 0.75f, high * 0.7f}, 0.03f, look.accent);
}

void DrawClaw(ItemPen& pen, const ItemLook& look) {
    for (float offset : {-0.07f, 0.0f, 0.07f}) {
        pen.Piece({{0, offset - 0.025f}, {0.28f, offset}, {0, offset + 0.025f}}, Shiny(look.color));
    }
}

void DrawBomb(ItemPen& pen, const ItemLook& look) {
    // The ball begins right at the hand, from -0.01 on. The glow at the fuse's end is drawn last
    // and reaches beyond the bomb's bounds.
    pen.Ball({0.14f, 0}, 0.15f, Paint(Shiny(look.color), Dark(look.color)));
    pen.Bar({0.24f, 0.12f}, {0.32f, 0.2f}, 0.03f, wood);
    pen.Shine({0.33f, 0.21f}, 0.12f, look.accent);
}

void DrawShield(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{0, -0.24f}, {0.2f, -0.2f}, {0.3f, 0}, {0.2f, 0.2f}, {0, 0.24f}, {-0.16f, 0.18f}, {-0.16f, -0.18f}},
              Paint(Shiny(look.color), Dark(look.color)));
    pen.Ball({0.04f, 0}, 0.08f, look.accent);
}

void DrawBook(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{-0.02f, -0.16f}, {0.24f, -0.16f}, {0.24f, 0.16f}, {-0.02f, 0.16f}},
              Paint(look.color, Dark(look.color)));
    pen.Piece({{0.02f, -0.12f}, {0.2f, -0.12f}, {0.2f, 0.12f}, {0.02f, 0.12f}}, Rgb(0xFFF6DE));
    pen.Bar({0.11f, -0.12f}, {0.11f, 0.12f}, 0.02f, look.accent);
}

void DrawClock(ItemPen& pen, const ItemLook& look) {
    pen.Ball({0.16f, 0}, 0.17f, look.accent);
    pen.Ball({0.16f, 0}, 0.12f, Shiny(look.color));
    // Strokes instead of bars: with the usual outline of 0.035 an ink edge would make the hands
    // nearly three times as thick.
    pen.Stroke({0.16f, 0}, {0.16f, 0.08f}, 0.02f, modelInk);
    pen.Stroke({0.16f, 0}, {0.21f, 0.03f}, 0.02f, modelInk);
}

// From here on the drawings lie around the origin instead of reaching out from a hand, with y as
// their height.
void DrawGlove(ItemPen& pen, const ItemLook& look) {
    // The thumb comes first, so that the palm hides its root; the cuff at the end covers the
    // palm's lower edge.
    pen.Ball({0.19f, 0.1f}, 0.07f, look.color);
    pen.Piece({{-0.14f, -0.02f}, {0.13f, -0.02f}, {0.15f, 0.2f}, {0.08f, 0.3f}, {-0.1f, 0.3f}, {-0.16f, 0.2f}},
              Paint(Shiny(look.color), look.color));
    for (float x : {-0.06f, 0.02f}) pen.Stroke({x, 0.16f}, {x, 0.3f}, 0.015f, Dark(look.color));
    pen.Piece({{-0.15f, -0.2f}, {0.14f, -0.2f}, {0.13f, 0}, {-0.14f, 0}}, Paint(Shiny(look.accent), look.accent));
}

void DrawArmor(ItemPen& pen, const ItemLook& look) {
    for (float side : {-1.0f, 1.0f}) pen.Ball({side * 0.22f, 0.18f}, 0.1f, Paint(Shiny(look.color), Dark(look.color)));
    pen.Piece({{-0.2f, 0.24f}, {0.2f, 0.24f}, {0.2f, -0.1f}, {0.1f, -0.28f}, {-0.1f, -0.28f}, {-0.2f, -0.1f}},
              Paint(Shiny(look.color), look.color));
    pen.Piece({{0, 0.24f}, {0.2f, 0.24f}, {0.2f, -0.1f}, {0.1f, -0.28f}, {0, -0.28f}},
              Paint(look.color, Dark(look.color)));
    pen.Ball({0, 0.04f}, 0.06f, Paint(Shiny(look.accent), look.accent));
}

void DrawTrousers(ItemPen& pen, const ItemLook& look) {
    // The legs meet at the waist and leave 0.02 between them at the hem. The belt then hides their
    // upper ends.
    pen.Piece({{-0.18f, 0.2f}, {0, 0.2f}, {-0.01f, -0.3f}, {-0.17f, -0.3f}}, Paint(Shiny(look.color), look.color));
    pen.Piece({{0, 0.2f}, {0.18f, 0.2f}, {0.17f, -0.3f}, {0.01f, -0.3f}}, Paint(Shiny(look.color), Dark(look.color)));
    pen.Piece({{-0.19f, 0.16f}, {0.19f, 0.16f}, {0.19f, 0.27f}, {-0.19f, 0.27f}}, Dark(wood));
    pen.Ball({0, 0.215f}, 0.04f, look.accent);
}

// Corners are given in shares of `radius`, so that one cut serves a whole item and a small stone
// on another: 0.26 alone, 0.12 on a ring.
void DrawGem(ItemPen& pen, const ItemLook& look, glm::vec2 middle, float radius) {
    auto at = [&](float x, float y) { return middle + glm::vec2(x, y) * radius; };
    pen.Piece({at(-0.6f, 0.8f), at(0.6f, 0.8f), at(1, 0.3f), at(0, -1), at(-1, 0.3f)},
              Paint(Shiny(look.accent), look.accent));
    pen.Piece({at(-0.35f, 0.3f), at(0.35f, 0.3f), at(0, -0.8f)}, Shiny(look.accent));
}

void DrawRing(ItemPen& pen, const ItemLook& look) {
    pen.Ball({0, -0.08f}, 0.2f, Paint(Shiny(look.color), Dark(look.color)));
    // The hole is a dark disc and not an opening, so what lies behind the ring does not show
    // through it.
    pen.Ball({0, -0.08f}, 0.12f, Dark(modelInk));
    DrawGem(pen, look, {0, 0.18f}, 0.12f);
}

void DrawNecklace(ItemPen& pen, const ItemLook& look) {
    for (int i = -4; i <= 4; ++i) {
        // Nine beads hang on an arc below (0, 0.08): `i` = 0 gives the lowest at (0, -0.12), `i` =
        // 4 an angle of 1.44 and the right end at about (0.24, 0.05).
        float angle = static_cast<float>(i) * 0.36f;
        pen.Ball({std::sin(angle) * 0.24f, 0.08f - std::cos(angle) * 0.2f}, 0.035f, look.color);
    }
    DrawGem(pen, look, {0, -0.2f}, 0.12f);
}

void DrawChest(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{-0.28f, -0.22f}, {0.28f, -0.22f}, {0.28f, 0.04f}, {-0.28f, 0.04f}},
              Paint(look.color, Dark(look.color)));
    pen.Piece({{-0.28f, 0.04f}, {0.28f, 0.04f}, {0.26f, 0.18f}, {0.18f, 0.24f}, {-0.18f, 0.24f}, {-0.26f, 0.18f}},
              Paint(Shiny(look.color), look.color));
    for (float x : {-0.18f, 0.18f}) pen.Stroke({x, -0.22f}, {x, 0.23f}, 0.05f, look.accent);
    pen.Piece({{-0.06f, -0.07f}, {0.06f, -0.07f}, {0.06f, 0.08f}, {-0.06f, 0.08f}},
              Paint(Shiny(look.accent), look.accent));
    pen.Ball({0, 0}, 0.015f, modelInk);
}

void DrawCoin(ItemPen& pen, const ItemLook& look) {
    pen.Ball({0, 0}, 0.24f, Paint(Shiny(look.accent), Dark(look.accent)));
    pen.Ball({0, 0}, 0.17f, look.accent);
    pen.Piece({{0, 0.1f}, {0.08f, 0}, {0, -0.1f}, {-0.08f, 0}}, Shiny(look.accent));
}

void DrawPotion(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{-0.06f, 0.06f}, {0.06f, 0.06f}, {0.06f, 0.24f}, {-0.06f, 0.24f}}, Rgb(0xE6EEFF));
    // The liquid's ball is smaller than the glass and sits 0.04 lower, so more empty glass shows
    // above it than below, 0.11 against 0.03.
    pen.Ball({0, -0.08f}, 0.2f, Paint(Rgb(0xE6EEFF), look.color));
    pen.Ball({0, -0.12f}, 0.13f, Paint(Shiny(look.color), look.color));
    pen.Piece({{-0.08f, 0.22f}, {0.08f, 0.22f}, {0.06f, 0.32f}, {-0.06f, 0.32f}}, wood);
}

void DrawScroll(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{-0.2f, -0.2f}, {0.2f, -0.2f}, {0.2f, 0.2f}, {-0.2f, 0.2f}}, Paint(Rgb(0xFFF6DE), Rgb(0xE8D2A0)));
    for (float y : {-0.22f, 0.22f}) pen.Bar({-0.24f, y}, {0.24f, y}, 0.07f, Rgb(0xE8D2A0));
    for (float y : {0.08f, 0.0f, -0.08f}) pen.Stroke({-0.12f, y}, {0.12f, y}, 0.02f, wood);
    pen.Ball({0.12f, -0.12f}, 0.06f, look.accent);
}

void DrawTicket(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{-0.3f, -0.16f}, {0.3f, -0.16f}, {0.3f, 0.16f}, {-0.3f, 0.16f}}, Paint(Shiny(look.color), look.color));
    for (float side : {-1.0f, 1.0f}) pen.Ball({side * 0.3f, 0}, 0.05f, Dark(modelInk));
    pen.Piece({{0, 0.1f}, {0.1f, 0}, {0, -0.1f}, {-0.1f, 0}}, look.accent);
}

void DrawOre(ItemPen& pen, const ItemLook& look) {
    pen.Piece({{-0.26f, -0.2f}, {0.22f, -0.22f}, {0.28f, 0.02f}, {0.08f, 0.22f}, {-0.16f, 0.18f}, {-0.28f, 0}},
              Paint(Shiny(look.color), Dark(look.color)));
    DrawGem(pen, look, {-0.08f, 0}, 0.09f);
    DrawGem(pen, look, {0.12f, -0.06f}, 0.07f);
}

/// Of what a hand holds.
constexpr struct {
    // ItemPicture centres and scales an item by these values, so a shape that is redrawn larger
    // needs new ones here. They are searched by `shape`; their order does not matter.
    ItemShape shape;
    ItemBounds bounds;
} heldBounds[]{
    {ItemShape::Sword, {{-0.12f, -0.19f}, {0.82f, 0.19f}}},   {ItemShape::Dagger, {{-0.12f, -0.14f}, {0.46f, 0.14f}}},
    {ItemShape::Axe, {{-0.14f, -0.05f}, {0.7f, 0.32f}}},      {ItemShape::Hammer, {{-0.14f, -0.24f}, {0.74f, 0.24f}}},
    {ItemShape::Spear, {{-0.37f, -0.1f}, {1, 0.1f}}},         {ItemShape::Staff, {{-0.42f, -0.14f}, {0.8f, 0.14f}}},
    {ItemShape::Cane, {{-0.16f, -0.08f}, {0.64f, 0.08f}}},    {ItemShape::Bow, {{-0.16f, -0.44f}, {0.32f, 0.44f}}},
    {ItemShape::Pistol, {{-0.06f, -0.16f}, {0.32f, 0.12f}}},  {ItemShape::Rifle, {{-0.24f, -0.16f}, {0.68f, 0.1f}}},
    {ItemShape::Shotgun, {{-0.22f, -0.16f}, {0.52f, 0.16f}}}, {ItemShape::Cannon, {{-0.06f, -0.16f}, {0.54f, 0.32f}}},
    {ItemShape::Claw, {{-0.02f, -0.12f}, {0.3f, 0.12f}}},     {ItemShape::Bomb, {{-0.03f, -0.18f}, {0.36f, 0.24f}}},
    {ItemShape::Shield, {{-0.18f, -0.26f}, {0.32f, 0.26f}}},  {ItemShape::Book, {{-0.04f, -0.18f}, {0.26f, 0.18f}}},
    {ItemShape::Clock, {{-0.03f, -0.19f}, {0.35f, 0.19f}}},
};
// One square around the origin for everything that is not in the table, `None` included.
constexpr ItemBounds otherBounds{{-0.33f, -0.33f}, {0.33f, 0.33f}};

} // namespace

// Fills a widened copy in the edge's colour and then the shape itself above it. The corners may
// run in either direction, since `in + out` points outwards at a convex corner both ways.
void FillOutlined(Canvas& canvas, std::span<const glm::vec2> corners, float width, const Color& edge,
                  const Paint& paint) {
    std::array<glm::vec2, 12> outer;
    std::size_t count = std::min(corners.size(), outer.size());
    for (std::size_t i = 0; i < count; ++i) {
        glm::vec2 before = corners[(i + count - 1) % count];
        glm::vec2 after = corners[(i + 1) % count];
        // Both directions point at the corner. The small summand keeps normalize from dividing by
        // zero where two corners coincide.
        glm::vec2 in = glm::normalize(corners[i] - before + 1e-4f);
        glm::vec2 out = glm::normalize(corners[i] - after + 1e-4f);
        // Moves along the corner's middle as far as keeps both sides' edges equally wide.
        float half = std::sqrt(std::max(0.0f, (1 - glm::dot(in, out)) / 2));
        // `half` is the sine of half the corner's angle, and a corner has to move by `width`
        // divided by it. A right angle gives 0.707 and a move of 1.41 widths. A spike of 20
        // degrees would move 5.8 widths and is held at 2.5, as are all below about 47 degrees.
        outer[i] =
            corners[i] + glm::normalize(in + out + 1e-4f) * (width * std::min(sharpest, 1 / std::max(half, 0.1f)));
    }
    canvas.FillConvex({outer.data(), count}, edge);
    canvas.FillConvex(corners, paint);
}

ItemBounds BoundsOf(ItemShape shape) {
    auto found = std::ranges::find_if(heldBounds, [&](const auto& known) { return known.shape == shape; });
    return found == std::end(heldBounds) ? otherBounds : found->bounds;
}

// Nothing is drawn for `None`. Shapes that share a function, like the blades and the guns, differ
// only in the numbers passed here and in their look.
void DrawItem(Canvas& canvas, const ItemLook& look, const ItemPlace& place, const Tinge& tint) {
    ItemPen pen(canvas, look, place, tint);
    switch (look.shape) {
    case ItemShape::None: return;
    case ItemShape::Sword: return DrawBlade(pen, look, 0.68f, 0.06f);
    case ItemShape::Dagger: return DrawBlade(pen, look, 0.32f, 0.04f);
    case ItemShape::Axe: return DrawAxe(pen, look);
    case ItemShape::Hammer: return DrawHammer(pen, look);
    case ItemShape::Spear: return DrawSpear(pen, look);
    case ItemShape::Staff: return DrawStaff(pen, look);
    case ItemShape::Cane: return DrawCane(pen, look);
    case ItemShape::Bow: return DrawBow(pen, look);
    case ItemShape::Pistol: return DrawGun(pen, look, {.barrel = 0.3f, .caliber = 0.06f, .body = 0.18f});
    case ItemShape::Rifle:
        return DrawGun(pen, look, {.barrel = 0.66f, .caliber = 0.05f, .body = 0.36f, .stock = 0.22f});
    case ItemShape::Shotgun:
        return DrawGun(pen, look, {.barrel = 0.5f, .caliber = 0.09f, .body = 0.24f, .stock = 0.2f});
    case ItemShape::Cannon: return DrawGun(pen, look, {.barrel = 0.52f, .caliber = 0.2f, .body = 0.34f});
    case ItemShape::Claw: return DrawClaw(pen, look);
    case ItemShape::Bomb: return DrawBomb(pen, look);
    case ItemShape::Shield: return DrawShield(pen, look);
    case ItemShape::Book: return DrawBook(pen, look);
    case ItemShape::Clock: return DrawClock(pen, look);
    case ItemShape::Glove: return DrawGlove(pen, look);
    case ItemShape::Armor: return DrawArmor(pen, look);
    case ItemShape::Trousers: return DrawTrousers(pen, look);
    case ItemShape::Ring: return DrawRing(pen, look);
    case ItemShape::Necklace: return DrawNecklace(pen, look);
    case ItemShape::Chest: return DrawChest(pen, look);
    case ItemShape::Gem: return DrawGem(pen, look, {0, 0}, 0.26f);
    case ItemShape::Coin: return DrawCoin(pen, look);
    case ItemShape::Potion: return DrawPotion(pen, look);
    case ItemShape::Scroll: return DrawScroll(pen, look);
    case ItemShape::Ticket: return DrawTicket(pen, look);
    case ItemShape::Ore: return DrawOre(pen, look);
    }
}

} // namespace engine
