/*
 * Paints a flat, front-facing picture of a figure from its look and pose. `Portrait::Draw` places
 * and scales the canvas, then a `PortraitPen` lays simple shapes over each other from back to
 * front, so the order of the calls decides what covers what. Canvas moves and turns add up on the
 * way: the legs stand still, the body rises with the breath and the head moves further. Small
 * helpers apply the portrait's tint, and direct canvas calls must do so themselves.
 */
#include "engine/models/Portrait.h"

#include "engine/draw/Canvas.h"
#include "engine/models/ItemPainter.h"
#include "engine/models/Shades.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// All lengths below are in the portrait's own units, with the middle of the chest at (0, 0).
constexpr float feetLine = 372;
constexpr float fullHeight = 700;
constexpr float itemUnit = 470;      // the height of a holder whom the items fit
constexpr float itemOutline = 0.01f; // the portrait itself has none
// Of the arm with side 1; the other is mirrored, and the figure's width moves both in or out.
constexpr glm::vec2 shoulder{146, -4};
constexpr float armLength = 190;

constexpr Color portraitWhite = Rgb(0xFFFFFF);
constexpr Color portraitSteel = Rgb(0xE6EEFF);
constexpr Color darkSteel = Rgb(0x8FA5DE);
constexpr Color leather = Rgb(0x4A2F3A);

// Relies on the order of the enum: a gun must be listed between the pistol and the cannon to be
// held like one.
bool IsGun(const ItemLook& item) {
    return item.shape >= ItemShape::Pistol && item.shape <= ItemShape::Cannon;
}

// Borrows the canvas and the portrait, so both must outlive it. It leaves the canvas moved and
// turned, which is why `Portrait::Draw` saves the canvas first.
class PortraitPen {
public:
    PortraitPen(Canvas& canvas, const Portrait& portrait)
        : canvas(canvas), portrait(portrait), look(portrait.look), pose(portrait.pose), tint(portrait.tint) {}

    void Draw() {
        float breath = pose[Joint::Stretch] * 120;
        DrawCape();
        DrawTail();
        DrawLegs();
        // From here on everything rises with the breath, while cape, tail and legs stay put. The
        // later move adds to this one: a stretch of 0.05 lifts the body by 6 and the head by 8.4.
        canvas.Move({0, -breath});
        // Drawn before the torso to fall behind it, and before the head's turn, so long hair does
        // not follow the head.
        DrawLongHair();
        DrawTorso();
        // The figure faces the viewer, so its right arm is on the left of the picture.
        DrawArm(-1, pose[Joint::RightArm], pose[Joint::RightOut], portrait.weapon, pose[Joint::Weapon]);
        DrawArm(1, pose[Joint::LeftArm], pose[Joint::LeftOut], portrait.offHand, 0);
        canvas.Move({0, -breath * 0.4f});
        canvas.Turn(pose[Joint::Look] * 0.3f);
        DrawHead();
    }

private:
    void Box(float left, float top, float width, float height, float radius, const Paint& paint) {
        canvas.FillRounded({left, top, width, height}, radius, tint(paint));
    }
    // The corners must form a convex shape; bent ones are put together from several.
    void Piece(std::initializer_list<glm::vec2> corners, const Paint& paint) {
        canvas.FillConvex(corners, tint(paint));
    }
    void Ball(glm::vec2 center, float radius, const Paint& paint) { canvas.FillCircle(center, radius, tint(paint)); }
    void Oval(glm::vec2 center, glm::vec2 radii, const Paint& paint, float degrees = 0) {
        canvas.FillEllipse(center, radii, tint(paint), degrees);
    }
    /// The same on both sides; corners are given for the right one.
    void Pair(std::initializer_list<glm::vec2> corners, const Paint& paint) {
        Piece(corners, paint);
        // Room for ten corners per side. Mirroring also reverses the direction in which they run
        // round.
        std::array<glm::vec2, 10> mirrored;
        std::size_t count = 0;
        for (glm::vec2 corner : corners) mirrored[count++] = {-corner.x, corner.y};
        canvas.FillConvex({mirrored.data(), count}, tint(paint));
    }

    void DrawCape() {
        if (!look.hasCape) return;
        Color color = look.capeColor;
        Piece({{-168, -50}, {168, -50}, {250, 350}, {-250, 350}}, Paint(Light(color, 0.1f), Dark(color, 0.45f)));
        Pair({{140, -50}, {168, -50}, {250, 350}, {196, 350}},
             Paint(Light(color, 0.3f).Faded(0.6f), color.Faded(0.5f)));
    }
    void DrawTail() {
        if (!look.hasTail) return;
        Oval({176, 190}, {64, 130}, Paint(look.accent, look.color), 32);
    }
    void DrawLegs() {
        for (float side : {-1.0f, 1.0f}) {
            Box(side * 58 - 42, 210, 84, 130, 34, Paint(look.shade, Dark(look.shade)));
            // The feet end at 306 + 66 = 372, which is `feetLine`. They cover the lower end of the
            // leg, and the band after them hides the seam.
            Box(side * 62 - 52, 306, 104, 66, 32,
                Paint(look.hasArmor ? portraitSteel : Light(leather, 0.15f), look.hasArmor ? darkSteel : leather));
            Box(side * 62 - 48, 300, 96, 18, 9, Paint(Light(look.accent), look.accent));
        }
    }
    void DrawTorso() {
        float wide = 118 * look.width;
        // Reaches down to 250 while the legs start at 210, which leaves 40 units of overlap for
        // the breath to use up before a gap could open.
        Box(-wide, -70, wide * 2, 320, 70, Paint(Light(look.color, 0.12f), look.shade));
        if (look.hasArmor) {
            Piece({{-82, -52}, {82, -52}, {64, 96}, {0, 150}, {-64, 96}}, Paint(portraitSteel, Rgb(0x9DB2EA)));
            Piece({{0, -52}, {82, -52}, {64, 96}, {0, 150}}, Rgb(0x5E78C8, 70));
            canvas.Icon({0, 26}, "star", 96, tint(look.accent), 4);
        } else {
            Piece({{-44, -66}, {44, -66}, {0, 40}}, Light(look.color, 0.45f));
            Piece({{-8, -20}, {8, -20}, {8, 168}, {-8, 168}}, Dark(look.shade, 0.15f));
            for (float y : {60.0f, 104.0f, 146.0f}) Ball({0, y}, 9, look.accent);
        }
        Box(-wide - 4, 172, wide * 2 + 8, 38, 12, leather);
        Box(-34, 164, 68, 54, 14, Paint(Light(look.accent), Dark(look.accent, 0.2f)));
        Box(-18, 178, 36, 26, 7, leather);
    }
    void DrawArm(float side, float raised, float out, const ItemLook& item, float itemTurn) {
        float swing = glm::radians(raised);
        glm::vec2 from(side * shoulder.x * look.width, shoulder.y);
        // An arm that points at the viewer still shows its hand in front of the body.
        glm::vec2 way(side * (0.06f + 0.5f * std::sin(glm::radians(std::clamp(out - 10, 0.0f, 90.0f)))),
                      std::cos(swing));
        // Raising changes the height of the hand: at 0 degrees it hangs the full 190 down, at 90
        // it is level with the shoulder, at 180 above it. Sideways, `out` counts from 10 degrees:
        // 40 gives 0.06 + 0.5 * 0.5 = 0.31, or about 59 units.
        glm::vec2 hand = from + way * armLength;
        auto thick = [&](glm::vec2 start, glm::vec2 end, float width, const Color& color) {
            canvas.Line(start, end, width, tint(color));
            Ball(start, width / 2, color);
            Ball(end, width / 2, color);
        };
        // Guns would hide behind the arm; blades reach out above it.
        bool isGun = IsGun(item);
        if (item.shape != ItemShape::None && !isGun) DrawHeld(item, hand, side, raised, itemTurn);
        thick(from, hand, 70, look.shade);
        // Narrower and shifted up and to the left on both arms, which leaves the darker colour as
        // a shaded rim at the lower right.
        thick(from - glm::vec2(4, 6), hand - glm::vec2(4, 6), 54, Mix(look.color, look.shade, 0.35f));
        if (isGun) DrawHeld(item, hand, side, raised, itemTurn);
        glm::vec2 cuff = glm::mix(from, hand, 0.74f);
        thick(cuff - glm::vec2(24, 0), cuff + glm::vec2(24, 0), 28, look.accent);
        Ball(hand, 42,
             look.hasArmor ? Paint(portraitSteel, darkSteel) : Paint(Light(look.skin, 0.1f), Dark(look.skin, 0.15f)));
        if (look.hasArmor) {
            Oval(from + glm::vec2(0, -14), {76, 62}, Paint(Rgb(0xF2F6FF), Rgb(0x93A9E2)));
            Oval(from + glm::vec2(0, 4), {60, 40}, Paint(Rgb(0x7F98DA, 160), Rgb(0x6580CC, 200)));
            Ball(from + glm::vec2(0, -30), 13, look.accent);
        } else {
            Oval(from + glm::vec2(0, -12), {52, 46}, Paint(Light(look.color), look.color));
        }
    }
    void DrawHeld(const ItemLook& item, glm::vec2 hand, float side, float raised, float turn) {
        // Blades stand up beside the head, guns point away from the shoulder that would hide them. What the other hand
        // holds turns its face to the viewer.
        float lean = IsGun(item) ? 42.0f : 20.0f;
        // Lifting the arm past 60 degrees straightens the item: a blade at 110 leans 20 - 50 *
        // 0.15 = 12.5 degrees outwards. The clamp ends this at 170.
        float degrees = side * (lean - std::clamp(raised - 60, 0.0f, 110.0f) * 0.15f) - side * turn * 0.2f;
        float angle = glm::radians(degrees);
        glm::vec2 along = glm::vec2(std::sin(angle), -std::cos(angle)) * itemUnit;
        // At 0 degrees this points to the middle of the body for either hand, because `side` flips
        // it.
        glm::vec2 across = glm::vec2(along.y, -along.x) * side;
        DrawItem(canvas, item, {hand, along, across, itemOutline}, tint);
    }

    void DrawHead() {
        Box(-36, -130, 72, 84, 26, Paint(Dark(look.skin, 0.2f)));
        // Horns, ears and back hair go under the face, which hides their inner ends.
        DrawHorns();
        DrawEars();
        DrawHairBehind();
        bool isHooded = look.wear == HeadWear::Hood;
        // The hood is a ball behind the face and an arc in front of it, and takes the place of all
        // hair.
        if (isHooded) Ball({0, -206}, 122, Paint(Light(look.color), look.shade));
        Box(-84, -266, 168, 182, 82, Paint(look.skin, Dark(look.skin, 0.12f)));
        DrawFace();
        if (isHooded) {
            canvas.StrokeArc({0, -200}, 106, -128, 128, 40, tint(look.color));
        } else {
            DrawHair();
        }
        DrawWear();
    }
    void DrawEars() {
        if (look.ears == Ears::Cat) {
            Pair({{26, -296}, {104, -384}, {112, -232}}, Paint(Light(look.color), look.color));
            Pair({{52, -298}, {96, -352}, {100, -250}}, Light(look.skin, 0.2f));
        } else if (look.ears == Ears::Rabbit) {
            for (float side : {-1.0f, 1.0f}) {
                Oval({side * 58, -376}, {30, 104}, Paint(Light(look.color), look.color), side * 12);
                Oval({side * 58, -370}, {15, 78}, Rgb(0xFFB0B8), side * 12);
            }
        }
        if (look.ears == Ears::Pointed) {
            Pair({{80, -206}, {168, -246}, {84, -150}}, Paint(look.skin, Dark(look.skin, 0.15f)));
        } else if (look.ears == Ears::None && look.wear != HeadWear::Hood) {
            // No special ears means plain round ones. A hood would cover them: they reach 115
            // units from its centre, and its radius is 122.
            for (float side : {-1.0f, 1.0f}) Ball({side * 90, -172}, 19, Paint(Dark(look.skin, 0.08f)));
        }
    }
    void DrawHorns() {
        Paint bone(Rgb(0xFFF2D0), Rgb(0xD9A860));
        switch (look.horns) {
        case Horns::None: return;
        case Horns::Short: return Pair({{40, -290}, {100, -350}, {98, -250}}, bone);
        case Horns::Long: return Pair({{36, -290}, {126, -424}, {104, -240}}, bone);
        case Horns::Bull:
            Pair({{80, -290}, {168, -300}, {170, -250}, {84, -236}}, bone);
            return Pair({{140, -296}, {196, -372}, {184, -256}, {160, -250}}, bone);
        case Horns::Antlers:
            Pair({{40, -290}, {112, -430}, {70, -280}}, bone);
            return Pair({{80, -350}, {170, -392}, {92, -326}}, bone);
        }
    }
    void DrawLongHair() {
        if (look.hair != HairStyle::Long || look.wear == HeadWear::Hood) return;
        Color dark = Dark(look.hairColor, 0.3f);
        Piece({{-112, -230}, {112, -230}, {158, 60}, {96, 96}, {-96, 96}, {-158, 60}}, Paint(look.hairColor, dark));
    }
    void DrawHairBehind() {
        if (look.hair == HairStyle::None || look.wear == HeadWear::Hood) return;
        Color dark = Dark(look.hairColor, 0.35f);
        // Ponytail and bun come first, so that the back of the hair covers where they begin.
        if (look.hair == HairStyle::Ponytail) Oval({112, -220}, {52, 120}, Paint(look.hairColor, dark), -24);
        if (look.hair == HairStyle::Bun) Ball({0, -332}, 52, Paint(Light(look.hairColor), look.hairColor));
        Ball({0, -198}, 112, Paint(Dark(look.hairColor, 0.15f), dark));
    }
    void DrawHair() {
        // A hood never gets here, since `DrawHead` strokes its rim instead. A helmet drops the
        // front hair but keeps the back.
        if (look.hair == HairStyle::None || look.wear == HeadWear::Helmet) return;
        Color color = look.hairColor;
        Color shade = Dark(color, 0.12f);
        Pair({{72, -250}, {108, -246}, {94, -140}}, shade);
        if (look.hair == HairStyle::Spiky) {
            for (float x : {-96.0f, -48.0f, 0.0f, 48.0f, 96.0f}) {
                // Tips fan out and drop towards the sides: x = 96 ends at 129.6 and -336, the
                // middle one at 0 and -384. The hair drawn next covers their lower ends.
                Piece({{x - 36, -276}, {x * 1.35f, -384 + std::abs(x) * 0.5f}, {x + 36, -276}},
                      Paint(Light(color), color));
            }
        }
        Box(-106, -318, 212, 112, 104, Paint(Light(color, 0.22f), color));
        Piece({{-100, -230}, {-28, -246}, {-60, -186}}, color);
        Piece({{-52, -232}, {42, -246}, {2, -192}}, Light(color, 0.06f));
        Piece({{20, -240}, {100, -232}, {68, -182}}, color);
        Oval({-34, -294}, {42, 10}, portraitWhite.Faded(0.25f), -8);
    }
    void DrawFace() {
        for (float side : {-1.0f, 1.0f}) {
            if (look.eyes == Eyes::Glowing) {
                // Glowing eyes have no brows, highlights or cheeks; the mouth is still drawn after
                // the loop.
                canvas.Glow({side * 36, -172}, 46, tint(look.accent));
                Oval({side * 36, -172}, {16, 12}, Light(look.accent, 0.6f));
                continue;
            }
            Box(side * 36 - 14, -192, 28, 40, 14, modelInk);
            Ball({side * 36 + 5, -182}, 7, portraitWhite);
            Ball({side * 36 - 4, -163}, 3.5f, portraitWhite.Faded(0.7f));
            // y grows downwards: an angry brow runs from -194 at the nose to -214 outside, any
            // other from -206 to about -207.
            float frown = look.eyes == Eyes::Angry ? 10.0f : -2.0f;
            canvas.Line({side * 18, -204 + frown}, {side * 56, -208 - frown * 0.6f}, 9,
                        tint(Dark(look.hairColor, 0.3f)));
            Ball({side * 58, -140}, 14, Rgb(0xFF8C7A, 90));
        }
        // Corners at -131 lie above the middle at -124 and smile; anger puts them at -121, below
        // it.
        float smile = look.eyes == Eyes::Angry ? -5.0f : 5.0f;
        glm::vec2 mouth[]{{-18, -126 - smile}, {-8, -124}, {8, -124}, {18, -126 - smile}};
        canvas.Polyline(mouth, 7, tint(Rgb(0xB4604E)));
    }
    void DrawWear() {
        Paint gold(Light(look.accent), Dark(look.accent, 0.08f));
        switch (look.wear) {
        case HeadWear::None:
        case HeadWear::Hood: return;
        case HeadWear::Band:
            Box(-100, -266, 200, 24, 12, gold);
            Piece({{0, -298}, {27, -254}, {0, -210}, {-27, -254}}, Dark(look.accent, 0.25f));
            return Piece({{0, -288}, {20, -254}, {0, -220}, {-20, -254}}, Paint(Rgb(0xC8F9FF), Rgb(0x38D3EC)));
        case HeadWear::Crown:
            // Spikes first, so that the band, from -302 to -268, covers their lower edges.
            Pair({{30, -290}, {94, -374}, {100, -280}}, gold);
            Piece({{-46, -290}, {0, -392}, {46, -290}}, gold);
            Box(-100, -302, 200, 34, 12, gold);
            for (float x : {-60.0f, 0.0f, 60.0f}) Ball({x, -285}, 10, Rgb(0xFF5266));
            return;
        case HeadWear::Helmet:
            Oval({0, -338}, {20, 70}, Paint(Light(look.accent), look.accent));
            Box(-114, -322, 228, 116, 104, Paint(portraitSteel, darkSteel));
            Pair({{78, -240}, {114, -250}, {110, -120}, {84, -130}}, Paint(portraitSteel, darkSteel));
            return Box(-114, -232, 228, 18, 9, gold);
        case HeadWear::Cap:
            Box(-112, -326, 224, 100, 92, gold);
            // The brim runs from -130 to 60, so it juts out to one side.
            return Box(-130, -244, 190, 26, 13, Dark(look.accent, 0.25f));
        case HeadWear::PointedHat:
            Piece({{-104, -262}, {30, -470}, {104, -262}}, Paint(Light(look.color), look.shade));
            Oval({0, -258}, {164, 30}, Dark(look.shade, 0.1f));
            return Box(-102, -290, 204, 26, 10, gold);
        case HeadWear::Leaves:
            for (float turn : {-60.0f, 60.0f, -22.0f, 22.0f}) {
                float angle = glm::radians(turn);
                Oval({std::sin(angle) * 62, -300 - std::cos(angle) * 40}, {24, 62},
                     Paint(Light(look.hairColor), look.hairColor), turn);
            }
            return;
        case HeadWear::Flower:
            for (int i = 0; i < 5; ++i) {
                // Five petals, 72 degrees apart in radians.
                float angle = static_cast<float>(i) * 1.2566f;
                Ball(glm::vec2(70, -290) + glm::vec2(std::sin(angle), std::cos(angle)) * 24.0f, 19, look.accent);
            }
            return Ball({70, -290}, 15, Rgb(0xFFF2D0));
        case HeadWear::Rotor: Box(-8, -356, 16, 50, 8, look.shade); return Box(-130, -366, 260, 18, 9, gold);
        }
    }

    Canvas& canvas;
    const Portrait& portrait;
    const FigureLook& look;
    const Pose& pose;
    const Tinge& tint;
};

} // namespace

void Portrait::Draw(Canvas& canvas, glm::vec2 feet, float height) const {
    auto saved = canvas.Save();
    float unit = height / fullHeight;
    // This move comes before the scaling and is in the caller's units: at a height of 350, a lift
    // of 0.1 raises the feet by 35.
    canvas.Move(feet - glm::vec2(0, pose[Joint::Lift] * height));
    // Turned while the origin is at the feet, so the figure rolls about the point where it stands.
    canvas.Turn(pose[Joint::Roll]);
    canvas.Scale(unit);
    // Brings `feetLine` to the origin, so that y = 372 lands on the feet and the chest becomes (0,
    // 0).
    canvas.Move({0, -feetLine});
    PortraitPen(canvas, *this).Draw();
}

} // namespace engine
