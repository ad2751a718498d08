/*
 * Paints a made-up battle from the time alone: positions, flights and ages are computed anew from
 * the seconds, so no state passes from one frame to the next. Places on the floor are in metres,
 * and Camera turns them into the canvas's reference units, either point by point or, through
 * Ground, for whole polygons. DrawBattle calls the layers from back to front, because a later one
 * covers an earlier one. The status bar, sticks and skills skip the camera and use reference units
 * directly.
 */
#include "bench/BattleScene.h"

#include "bench/Look.h"
#include "engine/draw/Canvas.h"

#include <array>
#include <cmath>
#include <numbers>

using engine::Canvas;
using engine::Color;
using engine::Face;
using engine::Mix;
using engine::Paint;
using engine::Rect;
using engine::Rgb;
using engine::TextAlign;

namespace {

constexpr float fullTurn = 2 * std::numbers::pi_v<float>;
constexpr glm::vec2 hero{6.2f, 4.6f}; // on the ground: right, away from the player
constexpr glm::vec2 boss{6.0f, 16.6f};
// Metres. The tile loops in DrawFloor and the limits in PlaceOfMonster repeat 12 and 20 as plain
// numbers, so they must change along with this.
constexpr glm::vec2 floorSize{12, 20};

/// Looks down on the ground; turns metres into reference units.
class Camera {
public:
    // A projected point and the scale at its depth, by which bodies and shots get their size.
    struct Point {
        glm::vec2 place{};
        float unitsPerMetre = 1;
    };

    // Turns the offset from the eye by the pitch into a depth along the view and a height across
    // it, then divides by the depth. The ground point {6, 9.8} has depth 40 and up 0, so it lands
    // on {540, 950} at 3300 / 40 = 82.5 units per metre. The near edge of the floor gets about 92,
    // the far edge about 74. Up is subtracted because y grows downwards on the canvas.
    Point See(glm::vec2 ground, float height = 0) const {
        glm::vec3 from = glm::vec3(ground.x, height, ground.y) - eye;
        float depth = from.z * std::cos(pitch) - from.y * std::sin(pitch);
        float up = from.z * std::sin(pitch) + from.y * std::cos(pitch);
        float scale = focus / depth;
        return {{540 + from.x * scale, 950 - up * scale}, scale};
    }

private:
    static constexpr float pitch = 1.12f; // radians
    static constexpr float distance = 40;
    static constexpr float focus = 3300;
    // Steps back from the floor point {6, 9.8} by the distance, against the view direction. This
    // keeps that point in the middle of the view whatever the pitch is.
    glm::vec3 eye{floorSize.x / 2, distance* std::sin(pitch), 9.8f - distance* std::cos(pitch)};
};

/// A canvas whose shapes lie on the ground, or parallel to it.
class Ground {
public:
    explicit Ground(Canvas& canvas) : canvas(canvas) {}

    // The corners must form a convex shape and go round it in order. The height lifts the whole
    // shape, as for the tops of walls.
    void Fill(std::span<const glm::vec2> corners, const Paint& paint, float height = 0) {
        canvas.FillConvex(Project(corners, height), paint);
    }
    void Fill(std::initializer_list<glm::vec2> corners, const Paint& paint, float height = 0) {
        Fill(std::span(corners.begin(), corners.size()), paint, height);
    }
    // The width is in reference units and is not projected, so an outline is equally thick near
    // and far.
    void Stroke(std::span<const glm::vec2> corners, float width, const Color& color) {
        canvas.Polyline(Project(corners, 0), width, color, true);
    }

private:
    // The result points into the shared buffer and holds only until the next call, so it has to be
    // drawn at once. Reusing the buffer saves an allocation for each shape.
    std::span<const glm::vec2> Project(std::span<const glm::vec2> corners, float height) {
        projected.clear();
        for (glm::vec2 corner : corners) projected.push_back(camera.See(corner, height).place);
        return projected;
    }

    Canvas& canvas;
    Camera camera;
    std::vector<glm::vec2> projected;
};

// The first point is not repeated at the end: 4 corners give the angles 0, 90, 180 and 270
// degrees. It is round on the ground, and the camera flattens it.
std::vector<glm::vec2> Circle(glm::vec2 center, float radius, int corners) {
    std::vector<glm::vec2> points;
    for (int i = 0; i < corners; ++i) {
        float angle = static_cast<float>(i) * fullTurn / static_cast<float>(corners);
        points.push_back(center + glm::vec2(std::cos(angle), std::sin(angle)) * radius);
    }
    return points;
}

// The tip comes first, then 18 points on the arc, since both ends count. The angles are radians on
// the ground, where a positive y leads away from the player. The shape stays convex only while the
// spread is below half a turn.
std::vector<glm::vec2> Cone(glm::vec2 tip, float radius, float from, float to) {
    constexpr int steps = 17;
    std::vector<glm::vec2> points{tip};
    for (int i = 0; i <= steps; ++i) {
        float angle = from + (to - from) * static_cast<float>(i) / steps;
        points.push_back(tip + glm::vec2(std::cos(angle), std::sin(angle)) * radius);
    }
    return points;
}

std::vector<glm::vec2> Lane(glm::vec2 from, glm::vec2 to, float halfWidth) {
    glm::vec2 along = to - from;
    // The direction turned by a quarter and brought to the length of halfWidth. From {0, 0} to {0,
    // 2} with 0.45 it is {-2, 0} * 0.225 = {-0.45, 0}.
    glm::vec2 side = glm::vec2(-along.y, along.x) * (halfWidth / std::hypot(along.x, along.y));
    return {from + side, to + side, to - side, from - side};
}

void DrawFloor(Canvas& canvas) {
    canvas.FillRect(canvas.GetViewport().Whole(), {Rgb(0x1A2146), Rgb(0x141A38)});
    Ground ground(canvas);
    constexpr float rim = 0.35f;
    const glm::vec2 slab[] = {
        {-rim, -rim}, {floorSize.x + rim, -rim}, {floorSize.x + rim, floorSize.y + rim}, {-rim, floorSize.y + rim}};
    // The dark slab lies a quarter of a metre lower and is painted first. The slab at floor level
    // then covers all but a strip at the bottom, which looks like the edge of a thick plate.
    ground.Fill(slab, Rgb(0x0F1530), -0.25f);
    ground.Fill(slab, Rgb(0x6B7BB0));
    ground.Fill({{0, 0}, {floorSize.x, 0}, floorSize, {0, floorSize.y}}, {Rgb(0x5D6EA6), Rgb(0x7283BC)});

    Camera camera;
    for (int row = 0; row < 20; ++row) {
        // Odd rows start one column later, which makes a chequerboard: row 0 paints columns 0, 2,
        // 4 and row 1 paints 1, 3, 5. The tiles between them show the gradient below.
        for (int column = row % 2; column < 12; column += 2) {
            glm::vec2 corner{column, row};
            canvas.FillTile({camera.See(corner).place, camera.See(corner + glm::vec2(1, 0)).place,
                             camera.See(corner + glm::vec2(1, 1)).place, camera.See(corner + glm::vec2(0, 1)).place},
                            Rgb(0x3E4C82, 70));
        }
    }
}

/// Danger: the fill grows until it meets the rim.
void DrawTelegraph(Ground& ground, const std::vector<glm::vec2>& shape, const std::vector<glm::vec2>& grown) {
    ground.Fill(shape, Rgb(0xFF3B52, 70));
    // Both fills are translucent, so the grown part is stronger where it lies over the full shape.
    ground.Fill(grown, Rgb(0xFF3B52, 105));
    ground.Stroke(shape, 5, Rgb(0xFF8A96, 235));
}

void DrawTelegraphs(Canvas& canvas, float time) {
    Ground ground(canvas);
    // Runs from 0 to 1 and starts over, once in 1 / 0.6 = 1.67 seconds. At time 0 it is 0.35, at 1
    // it is 0.95, and at 1.5 it has wrapped to 0.25.
    float share = std::fmod(time * 0.6f + 0.35f, 1.0f);
    // Runs 0.4 ahead, so that the second circle is not in step with the first: a share of 0.8
    // gives 0.2.
    float otherShare = std::fmod(share + 0.4f, 1.0f);
    DrawTelegraph(ground, Circle({8.9f, 12.2f}, 2.1f, 40), Circle({8.9f, 12.2f}, 2.1f * share, 40));
    DrawTelegraph(ground, Circle({3.0f, 5.2f}, 1.3f, 32), Circle({3.0f, 5.2f}, 1.3f * otherShare, 32));
    // The two angles lie evenly around -1.57, straight towards the player.
    DrawTelegraph(ground, Cone(boss, 6.2f, -1.98f, -1.16f), Cone(boss, 6.2f * share, -1.98f, -1.16f));
    glm::vec2 from{1.1f, 15.5f};
    glm::vec2 to{5.0f, 7.2f};
    // Only the far end moves. The lane grows in length from its start and keeps its width.
    DrawTelegraph(ground, Lane(from, to, 0.45f), Lane(from, from + (to - from) * share, 0.45f));

    // Radians. FacingOf and ShotAt repeat this angle, so that the hero's body, this cone and the
    // shots point the same way. Change all three together.
    constexpr float aim = 1.25f;
    ground.Fill(Circle(hero, 2.6f, 44), Rgb(0x6FE8FF, 26));
    ground.Stroke(Circle(hero, 2.6f, 44), 3, Rgb(0x9AF3FF, 150));
    ground.Fill(Cone(hero, 2.6f, aim - 0.3f, aim + 0.3f), Rgb(0x6FE8FF, 75));
}

// For a wall, the ground is the corner of its block with the smallest x and y; for a body, it is
// the point between the feet. The number is 0 for the hero, 1 for the boss and 2 to 39 for
// monsters, and it sets a monster's place, its kind, the phase of its hop and its health.
struct Thing {
    enum class Kind { Wall, Hero, Boss, Brute, Minion };
    Kind kind = Kind::Wall;
    glm::vec2 ground{};
    int number = 0;
};

constexpr std::array<glm::vec2, 15> walls{{{2, 9},
                                           {3, 9},
                                           {2, 10},
                                           {8, 7},
                                           {9, 7},
                                           {10, 7},
                                           {5, 13},
                                           {6, 13},
                                           {0, 17},
                                           {1, 17},
                                           {10, 17},
                                           {11, 17},
                                           {1, 2},
                                           {10, 3},
                                           {10, 2}}};

// Lays the monsters out on a spiral, lets them sway by a quarter of a metre, then moves them away
// from whatever they would overlap. The root makes the radius grow more slowly further out, which
// keeps the density even: number 4 has radius 0.95 + 2 * 1.02 = 2.99 before the stretch along each
// axis. The walls come last, so they also correct a place that the steps for the boss or the hero
// have chosen.
glm::vec2 PlaceOfMonster(int number, float time) {
    constexpr float goldenAngle = 2.39996f; // spreads them evenly
    auto n = static_cast<float>(number);
    float angle = n * goldenAngle;
    float radius = 0.95f + std::sqrt(n) * 1.02f;
    glm::vec2 place{floorSize.x / 2 + std::cos(angle) * radius * 0.92f + std::sin(time + n) * 0.25f,
                    11.2f + std::sin(angle) * radius * 1.22f + std::cos(time * 0.8f + n * 2) * 0.25f};
    // Keeps the feet inside the floor of 12 by 20 metres, with a margin for the body.
    place = {std::clamp(place.x, 0.6f, 11.4f), std::clamp(place.y, 1.0f, 19.3f)};
    // A monster too near the boss moves 2.6 metres towards the player.
    if (std::abs(place.x - boss.x) < 1.5f && std::abs(place.y - boss.y) < 1.8f) place.y -= 2.6f;
    glm::vec2 toHero = place - hero;
    // 2.2 is a squared distance, about 1.48 metres. The monster goes sideways, to the side on
    // which it already is.
    if (toHero.x * toHero.x + toHero.y * toHero.y < 2.2f) place.x += toHero.x < 0 ? -1.6f : 1.6f;
    // Walls are tried in the order of the array, and a push towards the player can lead into the
    // next one. Out of {10, 3} a monster comes to y = 2.55, which is inside {10, 2}; that one is
    // tried later and moves it on to 1.55.
    for (glm::vec2 wall : walls) {
        bool isInside =
            place.x > wall.x - 0.35f && place.x < wall.x + 1.35f && place.y > wall.y - 0.3f && place.y < wall.y + 1.3f;
        if (isInside) place.y = wall.y - 0.45f;
    }
    return place;
}

/// Everything that stands on the floor, the farthest first.
std::vector<Thing> ThingsAt(float time) {
    std::vector<Thing> things{{Thing::Kind::Hero, hero}, {Thing::Kind::Boss, boss, 1}};
    for (glm::vec2 wall : walls) things.push_back({Thing::Kind::Wall, wall});
    // Starts after the hero's 0 and the boss's 1, so 38 monsters make 40 bodies in all. The
    // numbers 4, 13, 22 and 31 become brutes.
    for (int i = 2; i < 40; ++i) {
        things.push_back({i % 9 == 4 ? Thing::Kind::Brute : Thing::Kind::Minion, PlaceOfMonster(i, time), i});
    }
    // Nearer things are painted later and cover those behind them. A wall counts by its near edge,
    // so a body just in front of it is painted over it.
    std::ranges::sort(things, [](const Thing& a, const Thing& b) { return a.ground.y > b.ground.y; });
    return things;
}

// The size is the length of one unit in DrawBody, which draws every kind of body with the same
// numbers. The face colour serves for the hand too.
struct Skin {
    Color light;
    Color dark;
    Color trim;
    Color face;
    Color ring;
    float size = 0.4f; // metres
};
constexpr Color enemyRing = Rgb(0xFF7A86, 210);
constexpr Skin heroSkin{Rgb(0x7FC4FF), Rgb(0x2F67D8), Rgb(0x1B3C8C), Rgb(0xFFD0A6), Rgb(0x8CF0FF), 0.5f};
constexpr Skin bossSkin{Rgb(0xB98CFF), Rgb(0x6A3FC4), Rgb(0x3E2284), Rgb(0xC8E6B0), Rgb(0xE2A8FF), 0.86f};
constexpr Skin bruteSkin{Rgb(0xFFB65C), Rgb(0xD46A1E), Rgb(0x84380E), Rgb(0xFFD9B0), enemyRing, 0.5f};
constexpr Skin goblinSkin{Rgb(0x7FD6A0), Rgb(0x2E8F62), Rgb(0x15533A), Rgb(0xE8C9A0), enemyRing};
constexpr Skin impSkin{Rgb(0xFF8A70), Rgb(0xC93A45), Rgb(0x7E1E38), Rgb(0xFFD0A6), enemyRing};

const Skin& SkinOf(const Thing& thing) {
    switch (thing.kind) {
    case Thing::Kind::Hero: return heroSkin;
    case Thing::Kind::Boss: return bossSkin;
    case Thing::Kind::Brute: return bruteSkin;
    // Minions whose number divides by 5 are goblins, the others imps. A wall would end here as
    // well, but the callers leave walls out.
    default: return thing.number % 5 == 0 ? goblinSkin : impSkin;
    }
}

// A direction of length 1 on the ground. The hero keeps his aim, and everyone else looks at him.
glm::vec2 FacingOf(const Thing& thing) {
    if (thing.kind == Thing::Kind::Hero) return {std::cos(1.25f), std::sin(1.25f)};
    glm::vec2 toHero = hero - thing.ground;
    return toHero / std::hypot(toHero.x, toHero.y);
}

void DrawRing(Ground& ground, const Thing& thing) {
    const Skin& skin = SkinOf(thing);
    float radius = skin.size * 1.02f;
    std::vector<glm::vec2> circle = Circle(thing.ground, radius, 24);
    ground.Fill(circle, Rgb(0x141B40, 105));
    ground.Stroke(circle, thing.kind == Thing::Kind::Hero || thing.kind == Thing::Kind::Boss ? 5 : 3.2f, skin.ring);
    // The arrow sits just outside the ring: its base is at 1.06 radii and its tip at 1.52.
    glm::vec2 forward = FacingOf(thing) * radius;
    glm::vec2 side{-forward.y * 0.34f, forward.x * 0.34f};
    ground.Fill(
        {thing.ground + forward * 1.52f, thing.ground + forward * 1.06f + side, thing.ground + forward * 1.06f - side},
        skin.ring);
}

// Paints the near side and the top only. The near side must come first, because the top adjoins
// its upper edge.
void DrawWall(Canvas& canvas, Ground& ground, glm::vec2 corner) {
    constexpr float height = 0.85f;
    Camera camera;
    glm::vec2 left = corner;
    glm::vec2 right = corner + glm::vec2(1, 0);
    canvas.FillConvex({camera.See(left).place, camera.See(right).place, camera.See(right, height).place,
                       camera.See(left, height).place},
                      {Rgb(0x5A66A8), Rgb(0x39437C)});
    canvas.Line(camera.See(left, height / 2).place, camera.See(right, height / 2).place, 3, Rgb(0x2C3568, 150));
    // The top face, drawn in by the inset on all sides. Painted once in full and once with 0.12,
    // it gets a darker border around a lighter middle.
    auto top = [&](float inset) {
        return std::array<glm::vec2, 4>{corner + glm::vec2(inset, inset), corner + glm::vec2(1 - inset, inset),
                                        corner + glm::vec2(1 - inset, 1 - inset), corner + glm::vec2(inset, 1 - inset)};
    };
    ground.Fill(top(0), {Rgb(0xB3C0EE), Rgb(0xA2B0E2)}, height);
    ground.Fill(top(0.12f), Rgb(0xC6D1F6), height);
}

void DrawWeapon(Canvas& canvas, glm::vec2 facing, const Skin& skin, const Color& blade) {
    // Whoever looks at us or away holds the weapon to the side, where it can be seen.
    glm::vec2 hand{facing.x * 0.75f - (std::abs(facing.x) < 0.3f ? 0.55f : 0), -0.75f - facing.y * 0.25f};
    // Negative y is up. Facing away, {0, 1}, the blade rises by 0.9 body units; facing the player,
    // {0, -1}, it rises by only 0.2, as if foreshortened.
    glm::vec2 tip = hand + glm::vec2(facing.x * 0.95f, -0.55f - facing.y * 0.35f);
    // The wider dark line below leaves an edge on both sides of the blade.
    canvas.Line(hand, tip, 0.26f, Rgb(0x2A2148));
    canvas.Line(hand, tip, 0.15f, blade);
    canvas.FillCircle(hand, 0.15f, skin.face);
}

void DrawHealth(Canvas& canvas, const Thing& thing, float unitsPerSize) {
    bool isHero = thing.kind == Thing::Kind::Hero;
    // Monsters get a fixed share between 0.2 and 1, scattered by their number: 3 * 0.618 leaves
    // 0.854, which gives about 0.88.
    float share = isHero ? 0.78f : 0.2f + 0.8f * std::fmod(static_cast<float>(thing.number) * 0.618f, 1.0f);
    float width = isHero ? 2.3f : 1.7f;
    // Divided by the scale that DrawThings has set, so the bar is 17 or 11 reference units high at
    // any distance, while its width follows the body's size.
    float height = (isHero ? 17 : 11) / unitsPerSize;
    float rim = 3 / unitsPerSize;
    Rect bar{-width / 2, isHero ? -2.84f : -2.6f, width, height};
    canvas.FillRounded(bar.Inset(-rim), height, look::ink.Faded(0.88f));
    // Never narrower than it is high, so that the round ends keep their shape at low health.
    bar.width = std::max(height, width * share);
    const look::Accent& color = isHero ? look::green : look::red;
    canvas.FillRounded(bar, height / 2, {color.light, color.face});
}

/// The origin is between the feet, the unit is the body's size.
void DrawBody(Canvas& canvas, const Thing& thing, float unitsPerSize, float time) {
    const Skin& skin = SkinOf(thing);
    glm::vec2 facing = FacingOf(thing);
    bool isHero = thing.kind == Thing::Kind::Hero;
    bool looksAway = facing.y > 0.35f;
    Color blade = isHero ? Rgb(0xE9F1FF) : Rgb(0xD9C6A6);
    // A hop takes pi / 6, about half a second. The number shifts the phase, so that the bodies do
    // not hop in step.
    float hop = std::abs(std::sin(time * 6 + static_cast<float>(thing.number))) * 0.1f;

    auto restore = canvas.Save();
    canvas.Move({0, -hop});
    // Looking away, the body is between us and the weapon, so the weapon is painted first;
    // otherwise it is painted last, over the body.
    if (looksAway) DrawWeapon(canvas, facing, skin, blade);
    // The legs stretch by 0.6 of the hop while the body rises by all of it. At the full hop of 0.1
    // the feet leave the ground by only 0.04.
    canvas.FillRounded({-0.36f, -0.42f, 0.28f, 0.42f + hop * 0.6f}, 0.12f, skin.trim);
    canvas.FillRounded({0.08f, -0.42f, 0.28f, 0.42f + hop * 0.6f}, 0.12f, skin.trim);
    canvas.FillRounded({-0.58f, -1.28f, 1.16f, 1.06f}, 0.46f, skin.trim);
    canvas.FillRounded({-0.52f, -1.24f, 1.04f, 0.96f}, 0.42f, {skin.light, skin.dark});
    canvas.FillRounded({-0.52f, -0.62f, 1.04f, 0.14f}, 0.05f, skin.trim);

    glm::vec2 head{0, -1.62f};
    canvas.FillCircle(head, 0.66f, skin.trim);
    canvas.FillCircle(head, 0.60f, {Mix(skin.light, look::white, 0.18f), skin.dark});
    if (!looksAway) {
        // The face slides towards the side that the body faces and gets up to 18% narrower, which
        // makes the flat head seem to turn. The eyes slide along with it.
        glm::vec2 face = head + glm::vec2(facing.x * 0.34f * 0.75f, 0.1f);
        canvas.FillEllipse(face, {0.42f * (1 - std::abs(facing.x) * 0.18f), 0.36f}, skin.face);
        for (float side : {-1.0f, 1.0f}) {
            float eye = facing.x * 0.34f + side * 0.17f;
            canvas.FillRounded({eye - 0.055f, head.y, 0.11f, 0.21f}, 0.05f, look::ink);
        }
    }
    canvas.FillEllipse(head + glm::vec2(-0.2f, -0.36f), {0.2f, 0.1f}, Rgb(0xFFFFFF, 95), -29);
    if (thing.kind == Thing::Kind::Boss) {
        for (float side : {-1.0f, 1.0f}) {
            canvas.FillConvex(
                {{side * 0.3f, head.y - 0.48f}, {side * 0.62f, head.y - 1.06f}, {side * 0.58f, head.y - 0.28f}},
                {Rgb(0xFFF2D0), Rgb(0xD9A860)});
        }
    }
    if (isHero) {
        canvas.FillConvex({{-0.2f, head.y - 0.56f}, {0, head.y - 0.98f}, {0.2f, head.y - 0.56f}},
                          {look::gold.light, look::gold.face});
    }
    if (!looksAway) DrawWeapon(canvas, facing, skin, blade);
    // The boss has the large bar in DrawStatus instead.
    if (thing.kind != Thing::Kind::Boss) DrawHealth(canvas, thing, unitsPerSize);
}

// Goes over the things three times: shadows of walls, rings, then all that stands up. With
// everything flat painted first, no ring or shadow can cover a body or a wall.
void DrawThings(Canvas& canvas, float time) {
    std::vector<Thing> things = ThingsAt(time);
    Ground ground(canvas);
    for (const Thing& thing : things) {
        if (thing.kind != Thing::Kind::Wall) continue;
        // The shadow sticks out from the block by 0.28 metres at the front and 0.25 on the right.
        glm::vec2 from = thing.ground + glm::vec2(-0.05f, -0.28f);
        glm::vec2 to = thing.ground + glm::vec2(1.25f, 0.9f);
        ground.Fill({from, {to.x, from.y}, to, {from.x, to.y}}, Rgb(0x1A2350, 90));
    }
    for (const Thing& thing : things) {
        if (thing.kind != Thing::Kind::Wall) DrawRing(ground, thing);
    }
    for (const Thing& thing : things) {
        if (thing.kind == Thing::Kind::Wall) {
            DrawWall(canvas, ground, thing.ground);
            continue;
        }
        Camera::Point feet = Camera().See(thing.ground);
        // Reference units for one body unit: the hero's 0.5 metres at about 87 units per metre
        // give about 44.
        float unitsPerSize = feet.unitsPerMetre * SkinOf(thing).size;
        auto restore = canvas.Save();
        canvas.Move(feet.place);
        canvas.Scale(unitsPerSize);
        DrawBody(canvas, thing, unitsPerSize, time);
    }
}

struct Shot {
    glm::vec2 ground{};
    glm::vec2 direction{};
    Color color;
    bool isOurs = false;
};

// The first 40 shots are the hero's, the other 160 are the boss's, in five rings of 32. A shot has
// no history: its number and the time give its place, and it starts again when its flight is over.
Shot ShotAt(int number, float time) {
    constexpr int ours = 40;
    constexpr int toRing = 32;
    if (number < ours) {
        // The numbers spread the shots evenly over a flight of 1.1 seconds.
        float flown = std::fmod(time * 0.9f + static_cast<float>(number) / ours, 1.0f);
        // Five directions, 0.13 radians apart, around the hero's aim: number 7 gives 7 % 5 - 2 = 0
        // and flies straight ahead.
        float angle = 1.25f + static_cast<float>(number % 5 - 2) * 0.13f;
        glm::vec2 direction{std::cos(angle), std::sin(angle)};
        return {hero + direction * (0.8f + flown * 10.5f), direction, Rgb(0x4FD8FF), true};
    }
    // Number 75 is 35 shots into the boss's, so it has ring 1 and place 3.
    auto ring = static_cast<float>((number - ours) / toRing);
    auto place = static_cast<float>((number - ours) % toRing);
    float flown = std::fmod(time * 0.25f + ring * 0.2f, 1.0f);
    // Places divide a full turn. Each ring is turned by 0.7 against the one before it, and all of
    // them rotate slowly with time.
    float angle = place * fullTurn / toRing + ring * 0.7f + time * 0.15f;
    glm::vec2 direction{std::cos(angle), std::sin(angle)};
    Color color = number / toRing % 2 ? Rgb(0xFF5FA8) : Rgb(0xFF8A3C);
    return {boss + direction * (1.1f + flown * 9), direction, color, false};
}

void DrawShots(Canvas& canvas, float time) {
    constexpr float height = 0.55f;
    Camera camera;
    // The count matches the split in ShotAt: 40 + 5 * 32.
    for (int i = 0; i < 200; ++i) {
        Shot shot = ShotAt(i, time);
        bool isOnFloor =
            shot.ground.x >= 0 && shot.ground.x <= floorSize.x && shot.ground.y >= 0 && shot.ground.y <= floorSize.y;
        // Flights lead beyond the floor, so fewer than 200 may be painted.
        if (!isOnFloor) continue;
        auto [place, unitsPerMetre] = camera.See(shot.ground, height);
        // The tail is a point behind the shot, projected on its own, so trails shorten in
        // perspective as the shots do.
        glm::vec2 tail = camera.See(shot.ground - shot.direction * (shot.isOurs ? 0.75f : 0.42f), height).place;
        float radius = unitsPerMetre * (shot.isOurs ? 0.095f : 0.115f);
        canvas.Trail({place, radius * 2, shot.color.Faded(0.8f)}, {tail, radius * 0.3f, shot.color.Faded(0)}, 0.6f);
        canvas.Glow(place, radius * 3.4f, shot.color.Faded(0.95f));
        canvas.FillCircle(place, radius, shot.color);
        canvas.FillCircle(place, radius * 0.55f, look::white);
    }
}

struct HitStyle {
    float size;
    Color color;
    Color edge;
    float outline;
};
constexpr HitStyle plainHit{40, look::text, Rgb(0x1A1F44), 4};
constexpr HitStyle criticalHit{62, Rgb(0xFFD84A), Rgb(0x8A2A10), 5};
constexpr HitStyle healing{40, look::green.light, Rgb(0x0E4A30), 4};

void DrawNumbers(Canvas& canvas, float time) {
    constexpr std::string_view amounts[] = {"1,284", "932", "2,640", "+350", "415",   "1,077",
                                            "4,088", "766", "3,915", "540",  "1,460", "205"};
    Camera camera;
    for (int i = 0; i < 12; ++i) {
        auto n = static_cast<float>(i);
        // The share of a number's life that has passed, 1.43 seconds in all. The offsets keep the
        // twelve from appearing together.
        float age = std::fmod(time * 0.7f + n * 0.377f, 1.0f);
        bool heals = amounts[i][0] == '+';
        // A plus sign marks healing, which goes beside the hero. Of the rest, the indices 2, 6 and
        // 10 are critical.
        const HitStyle& style = heals ? healing : i % 4 == 2 ? criticalHit : plainHit;
        glm::vec2 ground = heals ? hero + glm::vec2(1.2f, 0)
                                 : glm::vec2(1.6f + std::fmod(n * 3.7f, 9.0f), 6.2f + std::fmod(n * 5.3f, 8.5f));
        // Pops up from 0.6 to 1.2 until age 0.12, then settles at 1 by about 0.25.
        float grown = age < 0.12f ? 0.6f + age * 5 : 1.2f - std::min(0.2f, (age - 0.12f) * 1.5f);

        auto restore = canvas.Save();
        canvas.Move(camera.See(ground, 1.7f + age * 1.1f).place);
        canvas.Scale(grown);
        // Fades over the last quarter: 0.9 leaves 0.4 of the opacity.
        if (age > 0.75f) canvas.Fade((1 - age) * 4);
        canvas.Label({0, 0}, amounts[i],
                     {.face = Face::ExtraBold,
                      .size = style.size,
                      .color = style.color,
                      .align = TextAlign::Center,
                      .outline = style.outline,
                      .shadow = 2,
                      .edge = style.edge});
    }
}

void DrawStatus(Canvas& canvas) {
    constexpr float top = 38;
    canvas.FillRect({0, 0, 1080, 300}, {look::ink.Faded(0.78f), look::ink.Faded(0)});
    look::Button(canvas, {32, top, 104, 104}, 30, look::night, 8);
    canvas.Icon({84, top + 48}, "pause", 64, look::text, 3);

    canvas.FillRounded({216, top + 4, 648, 40}, 20, look::well.Faded(0.86f));
    // The width of this fill and the label "68%" are separate constants, so a change of one calls
    // for a change of the other.
    canvas.FillRounded({222, top + 10, 440, 28}, 14, {Rgb(0xD59BFF), Rgb(0x8A4DE8)});
    canvas.FillRounded({234, top + 14, 416, 6}, 3, Rgb(0xFFFFFF, 80));
    // The portrait covers the left end of the bar and so comes after it.
    canvas.FillCircle({216, top + 24}, 38, look::well);
    canvas.FillCircle({216, top + 24}, 32, {bossSkin.light, bossSkin.dark});
    canvas.Icon({216, top + 24}, "ghost", 42, look::text);
    canvas.Label({842, top + 23}, "×3", {.face = Face::ExtraBold, .size = 26, .align = TextAlign::Right, .outline = 2});
    canvas.Label({268, top + 69}, "Hắc Long Vương", {.size = 30, .color = look::text, .outline = 2.5f});
    canvas.Label({862, top + 69}, "68%",
                 {.size = 30, .color = Rgb(0xE2C2FF), .align = TextAlign::Right, .outline = 2.5f});

    canvas.FillRounded({904, top, 144, 52}, 26, look::well.Faded(0.82f));
    canvas.Icon({934, top + 26}, "clock", 34, look::gold.face);
    canvas.Label({1030, top + 26}, "1:47", {.face = Face::ExtraBold, .size = 31, .align = TextAlign::Right});
    canvas.FillRounded({904, top + 62, 144, 46}, 23, look::well.Faded(0.67f));
    canvas.Label({976, top + 85}, "Wave 4/8", {.size = 25, .color = look::dimText, .align = TextAlign::Center});
}

// The knob's share is its deflection, where a negative y pushes it up. It moves by 0.45 of the
// radius at a share of 1.
void DrawStick(Canvas& canvas, glm::vec2 center, float radius, glm::vec2 knobShare, const Color& color,
               std::string_view icon) {
    canvas.FillCircle(center, radius, look::ink.Faded(0.39f));
    canvas.FillCircle(center, radius - 6, Rgb(0xFFFFFF, 22));
    canvas.StrokeCircle(center, radius, 6, color.Faded(0.75f));
    {
        // The scope ends the move and the turns before the knob is painted, since the knob's place
        // is already in canvas coordinates.
        auto restore = canvas.Save();
        canvas.Move(center);
        for (int i = 0; i < 4; ++i) {
            // One arrowhead near the upper rim; the quarter turns bring it to the other three
            // sides.
            canvas.FillConvex({{0, 22 - radius}, {10, 40 - radius}, {-10, 40 - radius}}, Rgb(0xFFFFFF, 120));
            canvas.Turn(90);
        }
    }
    glm::vec2 knob = center + knobShare * radius * 0.45f;
    float size = radius * 0.46f;
    canvas.FillSoft(Rect::Around({knob.x, knob.y + 8}, 2 * size, 2 * size), size, 16, look::shadow);
    canvas.FillCircle(knob, size, Mix(color, look::ink, 0.45f));
    canvas.FillCircle({knob.x, knob.y - 3}, size - 5, {Mix(color, look::white, 0.35f), color});
    canvas.Icon({knob.x, knob.y - 3}, icon, size, look::text, 3);
}

// A cooldown of 0 means ready. The seconds are a ready-made text and are not computed from the
// share.
struct Skill {
    glm::vec2 center;
    std::string_view icon;
    Color color;
    float cooldown = 0; // share that is left
    std::string_view seconds;
};
constexpr Skill skills[] = {
    {.center = {1000, 1450}, .icon = "fire", .color = look::orange.face},
    {.center = {850, 1412}, .icon = "weather-snowy", .color = look::cyan.face, .cooldown = 0.62f, .seconds = "4"},
    {.center = {700, 1466}, .icon = "shield", .color = look::green.face, .cooldown = 0.25f, .seconds = "2"},
};

void DrawSkill(Canvas& canvas, const Skill& skill) {
    constexpr float radius = 62;
    auto [x, y] = std::pair(skill.center.x, skill.center.y);
    canvas.FillSoft(Rect::Around({x, y + 6}, 2 * radius + 8, 2 * radius + 8), radius + 4, 16, look::shadow);
    canvas.FillCircle(skill.center, radius + 4, look::ink);
    canvas.FillCircle(skill.center, radius - 2,
                      {Mix(skill.color, look::white, 0.25f), Mix(skill.color, look::ink, 0.15f)});
    canvas.Icon(skill.center, skill.icon, radius * 1.1f, look::text, 3);
    // A ready skill gets a gold rim and nothing more. Only one that still cools down goes on to
    // the shade and the seconds.
    if (skill.cooldown <= 0) return canvas.StrokeCircle(skill.center, radius + 3.5f, 5, look::gold.light);
    // The shade covers the share that is left: 0.25 gives 90 degrees.
    canvas.FillSector(skill.center, radius - 2, 0, 360 * skill.cooldown, look::ink.Faded(0.69f));
    canvas.Label(skill.center, skill.seconds,
                 {.face = Face::ExtraBold, .size = 44, .align = TextAlign::Center, .outline = 3});
}

} // namespace

void DrawBattle(Canvas& canvas, float time) {
    DrawFloor(canvas);
    DrawTelegraphs(canvas, time);
    DrawThings(canvas, time);
    // Shots are not sorted among the things, so even one behind a wall is painted over it.
    DrawShots(canvas, time);
    DrawNumbers(canvas, time);
    DrawStatus(canvas);
    DrawStick(canvas, {226, 1650}, 156, {0.35f, -0.8f}, Rgb(0x5D8BFF), "run");
    DrawStick(canvas, {856, 1668}, 156, {0.3f, -0.85f}, Rgb(0xFF6B6B), "sword");
    for (const Skill& skill : skills) DrawSkill(canvas, skill);
}
