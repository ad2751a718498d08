#include "engine/models/FigurePainter.h"

#include "engine/draw/Canvas.h"
#include "engine/models/FigureLook.h"
#include "engine/models/Shades.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {
namespace {

constexpr Color bone = Rgb(0xFFF2D0);
constexpr Color figureWhite = Rgb(0xFFFFFF);
constexpr float outlineShare = 0.02f; // of the height
constexpr float rotorSpeed = 900;     // degrees per second
constexpr float smallestDetail = 9;   // canvas units of a head's radius; below, eyes are only dots
constexpr float smallestMouth = 22;

/// Numbers of a figure's parts; behind them count the things that it holds.
enum { Cape, Tail, LeftLeg, RightLeg, Torso, Head, LeftArm, RightArm, FirstItem };

} // namespace

void DrawHeldItem(WorldCanvas& canvas, const HeldItem& item) {
    Projection::Spot grip = canvas.At(item.place);
    if (grip.scale <= 0) return;
    const Projection& projection = canvas.GetProjection();
    float unit = grip.scale * item.height;
    glm::vec3 along = item.turn * glm::vec3(0, 0, 1);
    glm::vec2 shown(glm::dot(along, projection.right), -glm::dot(along, projection.up));
    float length = glm::length(shown);
    // Pointing at the camera an item keeps a little of its length: it must not vanish.
    shown = length < 0.35f ? (length > 0.01f ? shown / length : glm::vec2(1, 0)) * 0.35f : shown;

    // The upper edge stays up, whichever way the item points.
    glm::vec2 across = glm::normalize(glm::vec2(shown.y, -shown.x));
    if (across.y > 0) across = -across;
    DrawItem(canvas.Flat(), *item.look, {grip.at, shown * unit, across * unit}, item.tint);
}

FigurePainter::FigurePainter(WorldCanvas& canvas, const FigureLook& look, const FigureRig& rig, const Options& options)
    : canvas(canvas), look(look), rig(rig), options(options), build(Build::Of(look.shape)), ink(Dark(look.shade, 0.5f)),
      outline(outlineShare * rig.height) {
    Projection::Spot spot = canvas.At(rig.head);
    face = spot.at;
    scale = spot.scale;
    radius = build.headRadius * rig.height * scale;
}

Paint FigurePainter::Lit(const Paint& paint, const Tinge& tint) const {
    return tint(canvas.Lit(paint));
}

void FigurePainter::Limb(const glm::vec3& from, float fromRadius, const glm::vec3& to, float toRadius,
                         const Paint& paint) {
    float unit = rig.height;
    canvas.Limb(from, fromRadius * unit + outline, to, toRadius * unit + outline, Lit(ink, options.body));
    canvas.Limb(from, fromRadius * unit, to, toRadius * unit, Lit(paint, options.body));
}

/// The farthest parts first.
void FigurePainter::Draw() {
    struct Part {
        float depth;
        int number;
    };
    std::array<Part, 16> parts;
    int count = 0;
    auto add = [&](int number, const glm::vec3& place) {
        if (count < static_cast<int>(parts.size())) parts[count++] = {canvas.At(place).depth, number};
    };
    glm::vec3 behind = rig.body * glm::vec3(0, 0, -0.2f) * rig.height;
    if (look.hasCape) add(Cape, rig.chest + behind);
    if (look.hasTail) add(Tail, rig.hips + behind);
    if (build.leg > 0) {
        add(LeftLeg, rig.left.foot);
        add(RightLeg, rig.right.foot);
    }
    if (build.chest > 0) add(Torso, rig.chest);
    add(Head, rig.head);
    add(LeftArm, rig.left.hand);
    add(RightArm, rig.right.hand);
    for (std::size_t i = 0; i < options.items.size(); ++i) {
        add(FirstItem + static_cast<int>(i), options.items[i].place + options.items[i].turn * glm::vec3(0, 0, 0.1f));
    }

    std::sort(parts.begin(), parts.begin() + count, [](const Part& a, const Part& b) {
        return a.depth != b.depth ? a.depth > b.depth : a.number < b.number;
    });
    for (int i = 0; i < count; ++i) DrawPart(parts[i].number);
    DrawElements();
}

void FigurePainter::DrawPart(int number) {
    switch (number) {
    case Cape: return DrawCape();
    case Tail: return DrawTail();
    case LeftLeg: return DrawLeg(rig.left);
    case RightLeg: return DrawLeg(rig.right);
    case Torso: return DrawTorso();
    case Head: return DrawHead();
    case LeftArm: return DrawArm(rig.left);
    case RightArm: return DrawArm(rig.right);
    default: DrawHeldItem(canvas, options.items[number - FirstItem]);
    }
}

void FigurePainter::DrawLeg(const FigureRig::Side& side) {
    Limb(side.hip, build.limb, side.foot, build.limb * 1.2f, Paint(look.shade, Dark(look.shade)));
}

void FigurePainter::DrawArm(const FigureRig::Side& side) {
    Color sleeve = look.shape == BodyShape::Human ? look.color : look.shade;
    Limb(side.shoulder, build.limb, side.hand, build.limb * 0.8f, Paint(Light(sleeve, 0.1f), look.shade));
    if (look.hasArmor) {
        Limb(side.shoulder, build.limb * 1.5f, side.shoulder, build.limb * 1.5f, Paint(Rgb(0xF2F6FF), Rgb(0x93A9E2)));
    }
    Limb(side.hand, build.limb * 1.05f, side.hand, build.limb * 1.05f, look.skin);
}

void FigurePainter::DrawTorso() {
    float wide = look.width;
    Limb(rig.hips, build.hipsRadius * wide, rig.chest, build.chestRadius * wide, Paint(Light(look.color), look.shade));
    if (look.shape != BodyShape::Human) return;

    // Belt and buckle, or the breastplate, sit on the front.
    float unit = rig.height;
    glm::vec3 front = rig.body * glm::vec3(0, 0, 1);
    bool showsFront = glm::dot(front, canvas.GetProjection().forward) < 0;
    glm::vec3 side = rig.body * glm::vec3(build.hipsRadius * 0.9f * wide, 0, 0) * unit;
    glm::vec3 waist = rig.hips + rig.body * glm::vec3(0, 0.05f, 0) * unit;
    canvas.Limb(waist - side, 0.025f * unit, waist + side, 0.025f * unit, Lit(Dark(look.shade), options.body));
    if (!showsFront) return;
    if (look.hasArmor) {
        glm::vec3 plate = rig.chest + front * (build.chestRadius * 0.5f * unit);
        canvas.Limb(plate, 0.11f * unit * wide, plate - rig.body * glm::vec3(0, 0.09f, 0) * unit, 0.05f * unit,
                    Lit(Paint(Rgb(0xE6EEFF), Rgb(0x9DB2EA)), options.body));
    }
    canvas.Ball(waist + front * (build.hipsRadius * 0.75f * unit), 0.04f * unit, Lit(look.accent, options.body));
}

void FigurePainter::DrawCape() {
    float unit = rig.height;
    float sway = 0.02f * std::sin(options.time * 4);
    auto at = [&](float x, float y, float z) { return rig.chest + rig.body * glm::vec3(x, y, z) * unit; };
    glm::vec3 corners[]{at(-0.17f, 0.1f, -0.1f), at(0.17f, 0.1f, -0.1f), at(0.26f + sway, -0.3f, -0.24f),
                        at(-0.26f + sway, -0.3f, -0.24f)};
    canvas.Stroke(corners, 2 * outline * scale, Lit(Dark(look.capeColor, 0.6f), options.body).top, true);
    canvas.Fill(corners, Lit(Paint(look.capeColor, Dark(look.capeColor)), options.body));
}

void FigurePainter::DrawTail() {
    float unit = rig.height;
    float sway = 0.08f * std::sin(options.time * 5);
    glm::vec3 bend = rig.hips + rig.body * glm::vec3(sway, 0.02f, -0.32f) * unit;
    glm::vec3 tip = rig.hips + rig.body * glm::vec3(sway * 2.5f, 0.24f, -0.42f) * unit;
    Limb(rig.hips, 0.04f, bend, 0.07f, look.color);
    Limb(bend, 0.07f, tip, 0.03f, Paint(look.accent, look.color));
}

void FigurePainter::DrawElements() {
    const Tinge& tint = options.body;
    if (tint.burning > 0) {
        for (int i = 0; i < 5; ++i) {
            float moment = std::fmod(options.time * 1.6f + static_cast<float>(i) * 0.37f, 1.0f);
            float angle = static_cast<float>(i) * 2.4f;
            glm::vec3 offset(std::cos(angle) * 0.2f, 0.15f + moment * 0.75f, std::sin(angle) * 0.2f);
            canvas.Glow(rig.root + rig.body * offset * rig.height, (1 - moment) * 0.2f * rig.height,
                        Mix(Rgb(0xFFD45A), Rgb(0xFF4A1E), moment).Faded(tint.burning * tint.alpha));
        }
    }
    if (tint.frozen > 0) {
        for (int i = 0; i < 4; ++i) {
            float angle = static_cast<float>(i) * 1.7f + 0.4f;
            glm::vec3 foot = rig.root + glm::vec3(std::cos(angle), 0, std::sin(angle)) * (0.22f * rig.height);
            glm::vec3 tip = foot + rig.body * glm::vec3(0.05f * std::cos(angle), 0.34f, 0) * rig.height;
            canvas.Limb(foot, 0.07f * rig.height, tip, 0.005f,
                        Paint(figureWhite, Rgb(0x7FD8FF)).top.Faded(0.75f * tint.frozen));
        }
    }
}

FigurePainter::HeadSpot FigurePainter::OnHead(float right, float up, float distance) const {
    float yaw = glm::radians(right);
    float pitch = glm::radians(up);
    glm::vec3 way =
        rig.headTurn * glm::vec3(std::sin(yaw) * std::cos(pitch), std::sin(pitch), std::cos(yaw) * std::cos(pitch));
    const Projection& projection = canvas.GetProjection();
    glm::vec2 offset(glm::dot(way, projection.right), -glm::dot(way, projection.up));
    return {face + offset * (radius * distance), -glm::dot(way, projection.forward)};
}

void FigurePainter::HeadPiece(std::initializer_list<HeadSpot> corners, const Paint& paint) {
    std::array<glm::vec2, 10> places;
    std::size_t count = 0;
    for (const HeadSpot& corner : corners) places[count++] = corner.at;
    FillOutlined(canvas.Flat(), {places.data(), count}, outline * scale, Lit(ink, options.head).top,
                 Lit(paint, options.head));
}

void FigurePainter::HeadBall(const HeadSpot& spot, float size, const Paint& paint) {
    canvas.Flat().FillCircle(spot.at, size * radius + outline * scale, Lit(ink, options.head));
    canvas.Flat().FillCircle(spot.at, size * radius, Lit(paint, options.head));
}

void FigurePainter::DrawHead() {
    bool facesAway = OnHead(0, 0).facing < 0;
    if (facesAway) DrawFace();
    DrawEars();
    DrawHorns();
    DrawHair();
    if (!facesAway) DrawFace();
    DrawWear();
    canvas.Flat().FillEllipse(face + glm::vec2(-0.32f, -0.55f) * radius, glm::vec2(0.26f, 0.13f) * radius,
                              Lit(figureWhite.Faded(0.35f), options.head), -30);
}

void FigurePainter::DrawHair() {
    bool isHuman = look.shape == BodyShape::Human;
    bool isCovered = !ShowsHair();
    bool isBald = isHuman && look.hair == HairStyle::None && look.wear != HeadWear::Hood;
    Color color = isBald ? look.skin : !isHuman || isCovered ? look.color : look.hairColor;
    if (look.wear == HeadWear::Helmet) color = Rgb(0xB9C6EE);

    if (isHuman && !isCovered) {
        if (look.hair == HairStyle::Ponytail) HeadBall(OnHead(180, 25, 1.15f), 0.42f, Paint(color, Dark(color)));
        if (look.hair == HairStyle::Bun) HeadBall(OnHead(180, 75, 1.1f), 0.4f, Paint(Light(color), color));
        if (look.hair == HairStyle::Long) HeadBall(OnHead(180, -40, 0.55f), 0.85f, Paint(color, Dark(color)));
        if (look.hair == HairStyle::Spiky) {
            for (float angle : {-100.0f, -50.0f, 0.0f, 50.0f, 100.0f}) {
                HeadPiece({OnHead(angle - 24, 40), OnHead(angle, 55, 1.5f), OnHead(angle + 24, 40)}, color);
            }
        }
    }
    Color shade = isHuman && color == look.hairColor ? Dark(color, 0.3f) : isHuman ? Dark(color, 0.25f) : look.shade;
    HeadBall({face}, 1, Paint(Light(color, 0.22f), shade));
}

void FigurePainter::DrawFace() {
    HeadSpot front = OnHead(0, look.shape == BodyShape::Human ? -8.0f : 0.0f, 0.42f);
    if (front.facing < -0.1f) return;
    glm::vec2 offset = (front.at - face) / std::max(radius, 0.01f);
    float opening = look.wear == HeadWear::Hood || look.wear == HeadWear::Helmet ? 0.7f : 0.8f;
    // On fruit and beasts the whole body is the face.
    if (look.shape == BodyShape::Human || look.shape == BodyShape::Ghost) {
        glm::vec2 radii = glm::vec2(opening - 0.55f * std::abs(offset.x), opening * 0.9f - 0.3f * std::abs(offset.y));
        canvas.Flat().FillEllipse(front.at, radii * radius,
                                  Lit(Paint(look.skin, Dark(look.skin, 0.12f)), options.head));
        if (look.shape == BodyShape::Human && ShowsHair()) DrawFringe();
    }
    DrawMouth();
    DrawEyes();
}

bool FigurePainter::ShowsHair() const {
    return look.hair != HairStyle::None && look.wear != HeadWear::Hood && look.wear != HeadWear::Helmet;
}

void FigurePainter::DrawFringe() {
    Paint color = Lit(Paint(look.hairColor, Dark(look.hairColor, 0.15f)), options.head);
    for (auto [from, tip, to] : {std::array{-62.0f, -44.0f, -18.0f}, {-30.0f, -6.0f, 16.0f}, {8.0f, 34.0f, 60.0f}}) {
        HeadSpot left = OnHead(from, 38, 0.97f);
        HeadSpot lowest = OnHead(tip, 12, 0.95f);
        HeadSpot right = OnHead(to, 38, 0.97f);
        if (lowest.facing > 0.1f) canvas.Flat().FillConvex({left.at, lowest.at, right.at}, color);
    }
}

void FigurePainter::DrawMouth() {
    HeadSpot mouth = OnHead(0, -32, 0.9f);
    if (radius < smallestMouth || mouth.facing < 0.3f || look.eyes == Eyes::Glowing) return;
    float sulks = look.eyes == Eyes::Angry ? 1.0f : -1.0f;
    glm::vec2 half = glm::vec2(0.13f, 0.035f * sulks) * radius;
    glm::vec2 line[]{mouth.at + glm::vec2(-half.x, half.y), mouth.at - glm::vec2(0, half.y),
                     mouth.at + glm::vec2(half.x, half.y)};
    canvas.Flat().Polyline(line, 0.055f * radius,
                           options.head(Dark(look.shape == BodyShape::Human ? look.skin : look.shade, 0.5f)));
    for (float side : {-1.0f, 1.0f}) {
        HeadSpot cheek = OnHead(side * 38, -24, 0.88f);
        if (cheek.facing > 0.2f) {
            canvas.Flat().FillCircle(cheek.at, 0.11f * radius, options.head(Rgb(0xFF7A6C, 80)));
        }
    }
}

void FigurePainter::DrawEyes() {
    for (float side : {-1.0f, 1.0f}) {
        HeadSpot eye = OnHead(side * 23, -4, 0.93f);
        if (eye.facing < 0.12f) continue;
        glm::vec2 size = glm::vec2(0.1f * std::min(1.0f, eye.facing + 0.25f), 0.17f) * radius;
        if (look.eyes == Eyes::Glowing) {
            canvas.Flat().Glow(eye.at, size.y * 2.2f, options.head(look.accent));
            canvas.Flat().FillEllipse(eye.at, size * glm::vec2(1.2f, 0.8f), options.head(Light(look.accent, 0.6f)));
            continue;
        }
        canvas.Flat().FillEllipse(eye.at, size, options.head(modelInk));
        if (radius < smallestDetail) continue;
        canvas.Flat().FillCircle(eye.at + glm::vec2(0.03f, -0.07f) * radius, 0.045f * radius,
                                 options.head(figureWhite));
        if (look.eyes == Eyes::Angry) {
            HeadSpot inner = OnHead(side * 10, 8, 0.96f);
            HeadSpot outer = OnHead(side * 36, 22, 0.96f);
            canvas.Flat().Line(inner.at, outer.at, 0.09f * radius, options.head(modelInk));
        }
    }
}

void FigurePainter::DrawEars() {
    if (look.ears == Ears::None) return;
    for (float side : {-1.0f, 1.0f}) {
        Color outer = look.shape == BodyShape::Human && look.ears == Ears::Pointed ? look.skin : look.color;
        if (look.ears == Ears::Rabbit) {
            HeadPiece({OnHead(side * 55, 68, 0.9f), OnHead(side * 70, 74, 2.0f), OnHead(side * 110, 70, 1.9f),
                       OnHead(side * 115, 62, 0.9f)},
                      Paint(Light(outer), look.shade));
        } else if (look.ears == Ears::Cat) {
            HeadPiece({OnHead(side * 40, 60, 0.9f), OnHead(side * 85, 55, 1.65f), OnHead(side * 100, 20, 0.95f)},
                      Paint(Light(outer), look.shade));
        } else {
            HeadPiece({OnHead(side * 80, 12, 0.9f), OnHead(side * 95, 24, 1.7f), OnHead(side * 95, -14, 0.9f)}, outer);
        }
    }
}

void FigurePainter::DrawHorns() {
    if (look.horns == Horns::None) return;
    Paint color(bone, Rgb(0xD9A860));
    for (float side : {-1.0f, 1.0f}) {
        switch (look.horns) {
        case Horns::None: return;
        case Horns::Short:
            HeadPiece({OnHead(side * 30, 50, 0.95f), OnHead(side * 75, 62, 1.5f), OnHead(side * 70, 35, 0.95f)}, color);
            break;
        case Horns::Long:
            HeadPiece({OnHead(side * 30, 52, 0.95f), OnHead(side * 80, 66, 2.05f), OnHead(side * 75, 30, 0.95f)},
                      color);
            break;
        case Horns::Bull:
            HeadPiece({OnHead(side * 80, 38, 0.9f), OnHead(side * 90, 26, 1.7f), OnHead(side * 90, 4, 1.6f),
                       OnHead(side * 85, 2, 0.9f)},
                      color);
            HeadPiece({OnHead(side * 90, 28, 1.6f), OnHead(side * 88, 46, 2.15f), OnHead(side * 90, 4, 1.68f)}, color);
            break;
        case Horns::Antlers:
            HeadPiece({OnHead(side * 60, 60, 0.9f), OnHead(side * 85, 58, 2.2f), OnHead(side * 75, 48, 0.9f)}, color);
            HeadPiece({OnHead(side * 85, 56, 1.5f), OnHead(side * 88, 34, 2.1f), OnHead(side * 85, 50, 1.3f)}, color);
            break;
        }
    }
}

void FigurePainter::DrawWear() {
    switch (look.wear) {
    case HeadWear::None:
    case HeadWear::Hood: return;
    case HeadWear::Helmet:
        HeadPiece({OnHead(0, 70, 1), OnHead(0, 80, 1.55f), OnHead(180, 50, 1.5f), OnHead(180, 40, 1)}, look.accent);
        return;
    case HeadWear::Crown:
        for (float angle : {-70.0f, -35.0f, 35.0f, 70.0f, 0.0f}) {
            HeadPiece({OnHead(angle - 24, 42, 1.02f), OnHead(angle, 58, 1.6f), OnHead(angle + 24, 42, 1.02f)},
                      Paint(Light(look.accent), look.accent));
        }
        return;
    case HeadWear::Band:
        if (OnHead(0, 30).facing < 0) return;
        HeadPiece({OnHead(-62, 30), OnHead(0, 42), OnHead(62, 30), OnHead(62, 18), OnHead(0, 28), OnHead(-62, 18)},
                  Paint(Light(look.accent), look.accent));
        HeadBall(OnHead(0, 34, 1.02f), 0.15f, Paint(Rgb(0xC8F9FF), Rgb(0x38D3EC)));
        return;
    case HeadWear::Cap:
        HeadPiece({OnHead(-90, 22, 1.05f), OnHead(-60, 62, 1.1f), OnHead(60, 62, 1.1f), OnHead(90, 22, 1.05f)},
                  Paint(Light(look.accent), look.accent));
        HeadPiece({OnHead(-45, 24, 1.05f), OnHead(-25, 16, 1.6f), OnHead(25, 16, 1.6f), OnHead(45, 24, 1.05f)},
                  Dark(look.accent));
        return;
    case HeadWear::PointedHat:
        HeadPiece({OnHead(-90, 25, 1.45f), OnHead(-45, 18, 1.4f), OnHead(0, 16, 1.4f), OnHead(45, 18, 1.4f),
                   OnHead(90, 25, 1.45f), OnHead(180, 35, 1.4f)},
                  Dark(look.color));
        HeadPiece({OnHead(-85, 34, 1.05f), OnHead(180, 84, 2.5f), OnHead(85, 34, 1.05f), OnHead(0, 28, 1.05f)},
                  Paint(Light(look.color), look.shade));
        return;
    case HeadWear::Leaves:
        for (float angle : {-120.0f, 120.0f, -40.0f, 40.0f}) {
            HeadPiece({OnHead(angle, 88, 0.95f), OnHead(angle - 25, 55, 1.5f), OnHead(angle, 42, 1.85f),
                       OnHead(angle + 25, 55, 1.5f)},
                      Paint(Light(look.hairColor), look.hairColor));
        }
        return;
    case HeadWear::Flower:
        for (int i = 0; i < 5; ++i) HeadBall(OnHead(static_cast<float>(i) * 72, 62, 1.12f), 0.24f, look.accent);
        HeadBall(OnHead(0, 90, 1.1f), 0.18f, bone);
        return;
    case HeadWear::Rotor:
        for (int i = 0; i < 4; ++i) {
            float angle = options.time * rotorSpeed + static_cast<float>(i) * 90;
            HeadPiece({OnHead(0, 90, 1.35f), OnHead(angle - 9, 52, 1.9f), OnHead(angle + 9, 52, 1.9f)}, look.accent);
        }
        HeadBall(OnHead(0, 90, 1.3f), 0.14f, look.shade);
        return;
    }
}

} // namespace engine
