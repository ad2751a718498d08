/*
 * Draws props built of boxes, balls and limbs, and holes in the floor, for the pass that is asked
 * for. Solid::Passes names Inlays for pit and water, and Shadows and Bodies for the rest;
 * Solid::Draw then calls the matching method of SolidPen. The pen turns shares of the solid's size
 * into world points, with At for flat sides and Up for round parts, and colours them by light and
 * tint. What is drawn later covers what came before, so the order of calls within a shape matters.
 */
#include "engine/view/Solid.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/view/Tinge.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {
namespace {

constexpr Color white = Rgb(0xFFFFFF);
constexpr Color ink = Rgb(0x141B40);
constexpr Color wood = Rgb(0xC98B52);
constexpr Color darkWood = Rgb(0x7A4A2A);
constexpr float edge = 0.02f; // metres of dark around round things

/// Draws one solid in the frame of its object: x right, y up, z ahead, in metres from the floor's middle.
class SolidPen {
public:
    // Keeps references to the canvas, solid, tint and transform, so these must outlive the pen.
    SolidPen(WorldCanvas& canvas, const Solid& solid, const Tinge& tint)
        : canvas(canvas), solid(solid), tint(tint), place(solid.GetTransform()), size(solid.size) {
        standing = canvas.GetProjection().Standing();
    }

    void DrawBody();
    void DrawHole();
    void DrawShadow();

private:
    // x and z run from -0.5 to 0.5 and y from 0 to 1, as shares of the size: with a size of 2
    // along x, At(0.5, 0, 0) lies one metre to the right before the object's transform.
    glm::vec3 At(float x, float y, float z) const { return place.ToWorld(glm::vec3(x, y, z) * size); }
    Paint Lit(const Paint& paint) const { return tint(canvas.Lit(paint)); }
    /// Round things stand up to the camera as figures do.
    glm::vec3 Up(float x, float up, float z) const { return At(x, 0, z) + standing * (up * size.y * place.Scale().y); }
    // A larger dark ball underneath leaves a rim of 2 centimetres. As each ball brings its own
    // rim, one drawn over another stays set off from it.
    void Ball(const glm::vec3& center, float radius, const Paint& paint) {
        canvas.Ball(center, radius + edge, Lit(Mix(paint.bottom, ink, 0.5f)));
        canvas.Ball(center, radius, Lit(paint));
    }
    void Limb(const glm::vec3& from, float fromRadius, const glm::vec3& to, float toRadius, const Paint& paint) {
        canvas.Limb(from, fromRadius + edge, to, toRadius + edge, Lit(Mix(paint.bottom, ink, 0.5f)));
        canvas.Limb(from, fromRadius, to, toRadius, Lit(paint));
    }

    void Box(float low, float high, float inset, const Paint& side, const Paint& top);
    void Block();
    void Crate();
    void Barrel();
    void Rock();
    void Bush();
    void Tree();
    void Pillar();
    void Crystal();
    void Fence();
    void Chest();

    WorldCanvas& canvas;
    const Solid& solid;
    const Tinge& tint;
    const Transform& place;
    glm::vec3 size;
    glm::vec3 standing;
};

/// Only the sides that the camera can see, then the top.
void SolidPen::Box(float low, float high, float inset, const Paint& side, const Paint& top) {
    // The inset is a share of the size, not metres.
    float half = 0.5f - inset;
    const glm::vec2 corners[]{{-half, -half}, {half, -half}, {half, half}, {-half, half}};
    const glm::vec3& eye = canvas.GetProjection().eye;
    for (int i = 0; i < 4; ++i) {
        glm::vec2 a = corners[i];
        glm::vec2 b = corners[(i + 1) % 4];
        glm::vec3 foot = At(a.x, low, a.y);
        glm::vec3 nextFoot = At(b.x, low, b.y);
        glm::vec3 top = At(a.x, high, a.y);
        // The corners go round so that this cross product points out of the box: for the first
        // side, up times right gives -z. Sides that face away from the eye are skipped; with the
        // corners in the opposite order the back sides would show instead.
        if (glm::dot(glm::cross(top - foot, nextFoot - foot), eye - foot) <= 0) continue;
        canvas.Fill({foot, nextFoot, At(b.x, high, b.y), top}, Lit(side));
    }
    canvas.Fill({At(-half, high, -half), At(half, high, -half), At(half, high, half), At(-half, high, half)}, Lit(top));
}

void SolidPen::Block() {
    Paint side(Mix(solid.shade, solid.color, 0.27f), solid.shade);
    Box(0, 1, 0, side, Paint(solid.color, Mix(solid.color, solid.shade, 0.12f)));
    // One slab on top of every metre.
    int columns = std::max(1, static_cast<int>(std::lround(size.x)));
    // At least one, which also keeps the division below from dividing by zero.
    int rows = std::max(1, static_cast<int>(std::lround(size.z)));
    glm::vec2 cell(1.0f / static_cast<float>(columns), 1.0f / static_cast<float>(rows));
    // A border of 0.1 metres, as a share of the size. A block 3 metres long gets 3 columns, with
    // slabs 0.8 metres long and 0.2 between them.
    glm::vec2 gap(0.1f / size.x, 0.1f / size.z);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            glm::vec2 low = glm::vec2(column, row) * cell - 0.5f + gap;
            glm::vec2 high = glm::vec2(column + 1, row + 1) * cell - 0.5f - gap;
            canvas.Fill({At(low.x, 1, low.y), At(high.x, 1, low.y), At(high.x, 1, high.y), At(low.x, 1, high.y)},
                        Lit(Mix(solid.color, white, 0.28f)));
        }
    }
    glm::vec3 seam[]{At(-0.5f, 0.5f, -0.5f), At(0.5f, 0.5f, -0.5f)};
    canvas.Stroke(seam, 3, Lit(Mix(solid.shade, ink, 0.4f).Faded(0.6f)).top);
}

// The wood colours are fixed, as in Barrel and Fence; the solid's own colours change nothing here.
void SolidPen::Crate() {
    Box(0, 1, 0, Paint(wood, darkWood), Paint(Mix(wood, white, 0.3f), wood));
    auto plank = [&](const glm::vec3& a, const glm::vec3& b) {
        glm::vec3 line[]{a, b};
        canvas.Stroke(line, 5, Lit(darkWood).top);
    };
    plank(At(-0.42f, 1, -0.42f), At(0.42f, 1, 0.42f));
    plank(At(-0.42f, 1, 0.42f), At(0.42f, 1, -0.42f));
    glm::vec3 frame[]{At(-0.44f, 1, -0.44f), At(0.44f, 1, -0.44f), At(0.44f, 1, 0.44f), At(-0.44f, 1, 0.44f)};
    canvas.Stroke(frame, 6, Lit(Mix(wood, white, 0.12f)).top, true);
    plank(At(-0.46f, 0.3f, -0.5f), At(0.46f, 0.3f, -0.5f));
    plank(At(-0.46f, 0.72f, -0.5f), At(0.46f, 0.72f, -0.5f));
}

void SolidPen::Barrel() {
    float radius = size.x * 0.42f;
    Limb(Up(0, 0.3f, 0), radius, Up(0, 0.75f, 0), radius, Paint(Mix(wood, white, 0.2f), darkWood));
    // The hoops go over the body and get no dark rim, as they call the canvas directly.
    for (float height : {0.3f, 0.7f}) {
        canvas.Limb(Up(-0.38f, height, 0), 0.03f, Up(0.38f, height, 0), 0.03f, Lit(Rgb(0x6E7AA8)));
    }
    canvas.Ball(Up(0, 0.86f, 0), radius * 0.72f, Lit(Mix(wood, white, 0.35f)));
}

void SolidPen::Rock() {
    // From back to front: z is 0.1, then 0, then -0.25, so the small ball covers the big one.
    Ball(Up(0.2f, 0.28f, 0.1f), size.x * 0.3f, Paint(Mix(solid.color, white, 0.1f), solid.shade));
    Ball(Up(-0.12f, 0.36f, 0), size.x * 0.37f, Paint(Mix(solid.color, white, 0.25f), solid.shade));
    Ball(Up(0.1f, 0.14f, -0.25f), size.x * 0.2f, Paint(solid.color, solid.shade));
}

void SolidPen::Bush() {
    // The time is cut to 1000 seconds while it is still a double, since a large float would lose
    // the fine steps and the sway would jerk. The world x shifts the phase, so that bushes side by
    // side do not move as one.
    float sway = 0.02f * std::sin(static_cast<float>(std::fmod(Time::Now(), 1000.0)) * 1.7f + At(0, 0, 0).x);
    const glm::vec3 balls[]{
        {-0.26f, 0.32f, 0.16f}, {0.28f, 0.34f, 0.14f}, {0, 0.55f, 0.1f}, {-0.2f, 0.26f, -0.2f}, {0.2f, 0.28f, -0.2f}};
    for (const glm::vec3& ball : balls) {
        Ball(Up(ball.x + sway, ball.y, ball.z), size.x * 0.29f, Paint(Mix(solid.color, white, 0.2f), solid.shade));
    }
    // The height follows x, which spreads the dots over 0.18, 0.5 and 0.66 of the size.
    for (float x : {-0.22f, 0.1f, 0.26f}) canvas.Ball(Up(x, 0.4f + x, -0.25f), 0.035f, Lit(solid.accent));
}

void SolidPen::Tree() {
    float crown = size.x * 0.36f;
    float sway = 0.025f * std::sin(static_cast<float>(std::fmod(Time::Now(), 1000.0)) * 1.2f + At(0, 0, 0).x);
    Limb(Up(0, 0.05f, 0), size.x * 0.13f, Up(0, 0.5f, 0), size.x * 0.09f, Paint(wood, darkWood));
    Paint leaves(Mix(solid.color, white, 0.15f), solid.shade);
    Ball(Up(-0.26f + sway, 0.58f, 0), crown * 0.85f, leaves);
    Ball(Up(0.27f + sway, 0.6f, 0), crown * 0.85f, leaves);
    // The top sways half as far again as the lower two balls, so the crown bends instead of
    // sliding.
    Ball(Up(sway * 1.5f, 0.82f, 0), crown, Paint(Mix(solid.color, white, 0.3f), solid.shade));
    // These share the sway of the lower balls, or they would slide over the leaves.
    for (float x : {-0.3f, 0.05f, 0.3f}) canvas.Ball(Up(x + sway, 0.62f + 0.2f * x, 0), 0.05f, Lit(solid.accent));
}

void SolidPen::Pillar() {
    float radius = size.x * 0.34f;
    // Both ends are the same point, which makes a round foot; the last limb makes the head in the
    // same way.
    Limb(Up(0, 0.06f, 0), radius * 1.25f, Up(0, 0.06f, 0), radius * 1.25f, Paint(solid.color, solid.shade));
    Limb(Up(0, 0.15f, 0), radius, Up(0, 0.85f, 0), radius * 0.92f, Paint(Mix(solid.color, white, 0.2f), solid.shade));
    Limb(Up(0, 0.95f, 0), radius * 1.2f, Up(0, 0.95f, 0), radius * 1.2f,
         Paint(Mix(solid.color, white, 0.35f), solid.color));
}

void SolidPen::Crystal() {
    // Comes first so that the shards stand in front of it. It takes the tint but not the light of
    // the scene.
    canvas.Glow(Up(0, 0.4f, 0), size.x * 0.9f, tint(solid.accent.Faded(0.5f)));
    const glm::vec3 shards[]{{-0.25f, 0.65f, 0.1f}, {0.26f, 0.75f, 0.05f}, {0, 1, 0}};
    for (const glm::vec3& shard : shards) {
        // Shards spread from foot to tip: x = -0.25 starts at -0.125 and ends at -0.35. The
        // upright one comes last, in front of the others.
        Limb(Up(shard.x * 0.5f, 0.08f, shard.z), size.x * 0.17f, Up(shard.x * 1.4f, shard.y, shard.z), 0.01f,
             Paint(Mix(solid.accent, white, 0.6f), solid.accent));
    }
}

void SolidPen::Fence() {
    // A post for each half metre and one to close the row: 3 metres give 7. Two are the least,
    // since x is divided by posts - 1.
    int posts = std::max(2, static_cast<int>(std::lround(size.x * 2)) + 1);
    for (float height : {0.35f, 0.7f})
        Limb(Up(-0.5f, height, 0), 0.04f, Up(0.5f, height, 0), 0.04f, Paint(wood, darkWood));
    for (int i = 0; i < posts; ++i) {
        float x = static_cast<float>(i) / static_cast<float>(posts - 1) - 0.5f;
        Limb(Up(x, 0.03f, 0), 0.06f, Up(x, 0.95f, 0), 0.05f, Paint(Mix(wood, white, 0.2f), darkWood));
    }
}

void SolidPen::Chest() {
    // Drawn in by 0.04 on each side, so that the lid, in full size, juts out over it.
    Box(0, 0.7f, 0.04f, Paint(wood, darkWood), wood);
    Box(0.7f, 1, 0, Paint(Mix(wood, white, 0.15f), wood), Paint(Mix(wood, white, 0.35f), wood));
    for (float x : {-0.36f, 0.36f}) {
        glm::vec3 band[]{At(x, 0, -0.5f), At(x, 1, -0.5f), At(x, 1, 0.5f)};
        canvas.Stroke(band, 6, Lit(solid.accent).top);
    }
    Ball(At(0, 0.68f, -0.52f), 0.07f, Paint(Mix(solid.accent, white, 0.5f), solid.accent));
}

void SolidPen::DrawBody() {
    switch (solid.shape) {
    case Solid::Shape::Block: return Block();
    case Solid::Shape::Crate: return Crate();
    case Solid::Shape::Barrel: return Barrel();
    case Solid::Shape::Rock: return Rock();
    case Solid::Shape::Bush: return Bush();
    case Solid::Shape::Tree: return Tree();
    case Solid::Shape::Pillar: return Pillar();
    case Solid::Shape::Crystal: return Crystal();
    case Solid::Shape::Fence: return Fence();
    case Solid::Shape::Chest: return Chest();
    // Holes have no body; DrawHole paints them during the Inlays pass.
    case Solid::Shape::Pit:
    case Solid::Shape::Water: return;
    }
}

void SolidPen::DrawHole() {
    // A rectangle on the floor; the shift pulls its far edge closer, which leaves more of the
    // layer below in sight.
    auto flat = [&](float half, float shift, const Paint& paint) {
        canvas.Fill({At(-half, 0, -half), At(half, 0, -half), At(half, 0, half - shift), At(-half, 0, half - shift)},
                    Lit(paint));
    };
    if (solid.shape == Solid::Shape::Pit) {
        flat(0.5f, 0, Mix(solid.shade, ink, 0.4f));
        // The far edge ends at 0.47 - 0.14 = 0.33, so 0.17 of the lighter colour shows there as
        // the far wall, against 0.03 on the other sides.
        flat(0.47f, 0.14f, Paint(ink, Rgb(0x05060F)));
        return;
    }
    flat(0.5f, 0, Mix(solid.accent, white, 0.5f));
    flat(0.47f, 0, Paint(solid.accent, Mix(solid.accent, ink, 0.4f)));
    float time = static_cast<float>(std::fmod(Time::Now(), 1000.0));
    for (int i = 0; i < 4; ++i) {
        float z = -0.35f + 0.22f * static_cast<float>(i);
        // Two radians from one wave to the next keep them out of step. With 0.12 of sway and 0.18
        // of half length they stay within 0.3 of the middle, inside the water's 0.47.
        float x = 0.12f * std::sin(time + static_cast<float>(i) * 2);
        glm::vec3 wave[]{At(x - 0.18f, 0, z), At(x, 0, z + 0.03f), At(x + 0.18f, 0, z)};
        canvas.Stroke(wave, 3, Lit(white.Faded(0.35f)).top);
    }
}

void SolidPen::DrawShadow() {
    bool isRound = solid.shape != Solid::Shape::Block && solid.shape != Solid::Shape::Crate &&
                   solid.shape != Solid::Shape::Chest && solid.shape != Solid::Shape::Fence;
    Color dark = tint(Rgb(0x1A2350, 90));
    if (isRound) return canvas.Disc(At(0.06f, 0, -0.06f), size.x * 0.5f, dark);
    glm::vec3 offset(0.22f, 0, -0.28f); // the sun stands behind the left shoulder
    // Offsets are added after the transform, in world metres, so the shadow falls the same way
    // however the solid is turned. Before turning, the far left corner stays at the foot and the
    // near right one moves by the whole offset.
    canvas.Fill({At(-0.5f, 0, -0.5f) + glm::vec3(0, 0, offset.z), At(0.5f, 0, -0.5f) + offset,
                 At(0.5f, 0, 0.5f) + glm::vec3(offset.x, 0, -0.1f), At(-0.5f, 0, 0.5f)},
                dark);
}

} // namespace

std::uint32_t Solid::Passes() const {
    bool isHole = shape == Shape::Pit || shape == Shape::Water;
    return isHole ? In(ViewPass::Inlays) : In(ViewPass::Shadows) | In(ViewPass::Bodies);
}

float Solid::Reach() const {
    // The diagonal of the scaled box, more than its corners need: a cube of one metre gives 1.73,
    // while its farthest corner lies 1.22 from the middle of its floor.
    return glm::length(size * GetTransform().Scale());
}

void Solid::Draw(WorldCanvas& canvas, ViewPass pass) {
    Tinge tint = Tinge::Of(GetMaterial());
    SolidPen pen(canvas, *this, tint);
    // The shape is not checked again here: Passes keeps other solids away from DrawHole, which
    // paints whatever is no pit as water.
    if (pass == ViewPass::Inlays) return pen.DrawHole();
    if (pass == ViewPass::Shadows) return pen.DrawShadow();
    pen.DrawBody();
}

} // namespace engine
