/*
 * Draws one particle in the shape asked for. `DrawParticle` builds a painter, which projects the
 * particle's centre to the canvas once, gives up if the result is too small or transparent, and
 * otherwise calls the method of the shape. Most shapes are drawn flat around that spot; rings,
 * slashes, splats and cracks are laid out in the world instead, so that perspective applies to
 * them. Nothing is remembered between frames: movement and irregularity come from the particle's
 * own values, so the same look always gives the same drawing.
 */
#include "engine/effects/ParticleShapes.h"

#include "engine/core/Rotation.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Outlines.h"
#include "engine/view/Renderer.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

/// From 0 to 1, and always the same for the same two numbers.
float ShapeNoise(float seed, int index) {
    // The large factor brings far decimals of the sine to the front, so neighbouring indexes give
    // unrelated values. `fract` subtracts the floor, which keeps negative products between 0 and 1
    // as well.
    return glm::fract(std::sin(seed * 12.9898f + static_cast<float>(index) * 78.233f) * 43758.547f);
}

// The white has the colour's own alpha, so mixing leaves the transparency as it is. With a
// fraction of 1 the result is pure white.
Color Whitened(const Color& color, float fraction) {
    return Mix(color, {1, 1, 1, color.a}, fraction);
}

Color Darkened(const Color& color, float fraction) {
    return Mix(color, {0.08f, 0.06f, 0.2f, color.a}, fraction);
}

/// Draws one particle. Lengths are canvas units, where the particle is.
class ParticlePainter {
public:
    // Keeps references to the look and its colour, so the painter may not outlive them.
    // `spot.scale` turns metres into canvas units at the particle's depth.
    ParticlePainter(WorldCanvas& world, const ParticleLook& particle)
        : world(world), canvas(world.Flat()), particle(particle), color(particle.color) {
        Projection::Spot spot = world.At(particle.center);
        at = spot.at;
        radius = particle.size * spot.scale;
    }

    bool IsVisible() const { return radius > 0.2f && color.a > 0; }

    void Spark() {
        canvas.Glow(at, radius * 2, color);
        canvas.FillCircle(at, radius * 0.45f, Whitened(color, 0.5f));
    }

    void Ball() { canvas.FillCircle(at, radius, world.Lit(color)); }

    void Smoke() { canvas.Haze(at, glm::vec2(radius * 1.4f), 0.3f, world.Lit(color)); }

    void Streak() {
        glm::vec2 way = Heading() * radius;
        glm::vec2 side = Across(way) * 0.7f;
        // A particle at rest has a tail of 6 radii, one at speed 3 a tail of 9, and from speed 8
        // on it stays at 14. `way` is already one radius long, so it is multiplied by this number
        // directly.
        float length = 6 + std::min(glm::length(particle.velocity), 8.0f); // radii
        canvas.FillConvex({at + way * 1.5f, at + side, at - way * length, at - side}, color);
    }

    void Star() { canvas.Icon(at, "star", radius * 2.4f, color); }

    void Leaf() { canvas.FillEllipse(at, glm::vec2(1, 0.45f) * radius, world.Lit(color), Tumble()); }

    void Wave() {
        // The ring thins out as it ages: with radius 100 the width falls from 14 to 2, and the 2
        // keeps it visible to the end.
        float width = radius * 0.12f * (1 - particle.progress) + 2;
        Corners ring;
        for (int degrees = 0; degrees < 360; degrees += 10) {
            // Each of the 36 corners is projected by itself, so the circle on the ground gets its
            // true outline in perspective.
            ring.Add(world.At(Ground() + Rotation::DirectionOf(static_cast<float>(degrees)) * particle.size).at);
        }
        canvas.Polyline(ring, width * 2.2f, color.Faded(0.2f), true);
        canvas.Polyline(ring, width * 0.7f, color, true);
    }

    void Flash() {
        constexpr int spikes = 8;
        canvas.Haze(at, glm::vec2(radius * 1.25f), 0.1f, color.Faded(0.55f), 0.8f);
        for (float layer : {1.0f, 0.6f}) {
            Color shown = layer == 1 ? color : Whitened(color, 1);
            for (int i = 0; i < spikes; ++i) {
                glm::vec2 way = DirectionAt(particle.turn + static_cast<float>(i) * 360 / spikes);
                // Even spikes are 0.8 to 1.1 radii long, odd ones 0.45 to 0.75. The noise doesn't
                // depend on the layer, so the white spikes of the second pass lie inside the
                // coloured ones at 0.6 of their length.
                float length = (i % 2 ? 0.45f : 0.8f) + 0.3f * ShapeNoise(particle.turn, i);
                glm::vec2 side = Across(way) * (radius * 0.2f * layer);
                canvas.FillConvex({at + side, at + way * (radius * length * layer), at - side}, shown);
            }
            canvas.FillCircle(at, radius * 0.26f * layer, shown);
        }
    }

    void Puff() {
        canvas.FillCircle(at, radius, color);
        canvas.FillCircle(at + glm::vec2(-0.12f, -0.2f) * radius, radius * 0.68f, Whitened(color, 0.22f));
    }

    void Flame() {
        canvas.Glow(at, radius * 2.4f, color.Faded(0.55f));
        // The whole flame sways by up to 14 degrees to either side, about two and a half times a
        // second; `turn` keeps several flames out of step.
        glm::vec2 up = DirectionAt(14 * std::sin(particle.turn + particle.age * 16));
        for (int side : {-1, 1}) {
            // Adding the side shifts the two outer tongues against each other by 2 radians, so
            // they don't flicker together. They are between 1.8 and 3.4 of their radii long, and
            // the middle tongue is drawn over them.
            float length = 2.6f + 0.8f * std::sin(particle.turn + particle.age * 22 + static_cast<float>(side));
            glm::vec2 out = Across(up) * static_cast<float>(side);
            Teardrop(at + out * (radius * 0.45f), radius * 0.55f, glm::normalize(up + out * 0.3f), length, color);
        }
        Teardrop(at, radius * 0.8f, up, 3.2f, color);
        Teardrop(at - up * (radius * 0.15f), radius * 0.5f, up, 2.8f, Mix(color, {1, 0.95f, 0.5f, color.a}, 0.85f));
    }

    void Drop() {
        // At speed 2 the tip lies 1.9 radii from the middle; the limit is 3. Below a speed of
        // about 0.22 the stretch is under 1.1, and `Teardrop` draws a plain disc.
        float stretch = 1 + std::min(glm::length(particle.velocity) * 0.45f, 2.0f);
        Color lit = world.Lit(color);
        // The tip points back along the flight. This darker drop is a fifth larger and comes
        // first, so its edge remains as an outline.
        Teardrop(at, radius * 1.2f, -Heading(), stretch, Darkened(lit, 0.45f));
        Teardrop(at, radius, -Heading(), stretch, lit);
        canvas.FillCircle(at - glm::vec2(radius * 0.3f), radius * 0.3f, Whitened(lit, 0.7f));
    }

    void Shard() {
        glm::vec2 way = Heading() * radius;
        glm::vec2 side = Across(way) * 0.5f;
        glm::vec2 tip = at + way * 1.6f;
        canvas.FillConvex({tip, at + side, at - way * 0.8f, at - side}, Darkened(color, 0.15f));
        // Covers only the half on one side of the long axis, which makes two facets of the dark
        // kite beneath.
        canvas.FillConvex({tip, at + side, at - way * 0.8f}, Whitened(color, 0.55f));
    }

    void Bubble() {
        float rim = 1.5f + radius * 0.04f;
        canvas.FillCircle(at, radius, color.Faded(0.22f));
        canvas.StrokeCircle(at, radius, rim, color);
        canvas.StrokeArc(at, radius * 0.72f, -70, -20, rim * 1.4f, Whitened(color, 0.9f));
    }

    void Cross() {
        canvas.Glow(at, radius * 2.2f, color.Faded(0.5f));
        canvas.FillRect(Rect::Around(at, radius * 2, radius * 0.7f), color);
        canvas.FillRect(Rect::Around(at, radius * 0.7f, radius * 2), color);
    }

    /// A zigzag with a white core, which takes a new way twenty times a second.
    void Bolt() {
        constexpr float stepLength = 0.35f; // metres
        // Without a velocity the bolt stands upright. Otherwise it runs along the flight, one
        // radius long, from the particle's centre.
        glm::vec2 way = (particle.velocity == glm::vec3(0) ? glm::vec2(0, -1) : Heading()) * radius;
        // About one step for each 0.35 metres: size 2 gives 5 steps. At least 3 keep it a zigzag,
        // and at most 24 limit the corners.
        int steps = std::clamp(static_cast<int>(particle.size / stepLength), 3, 24);
        glm::vec2 side = Across(way) / static_cast<float>(steps);
        float seed = std::floor((particle.turn + particle.age) * 20);
        Corners corners;
        for (int i = 0; i <= steps; ++i) {
            // Both ends stay on the axis, so the bolt meets its start and its target. In between
            // the corners alternate sides, by at most 0.7 of a step's length because `side` is
            // divided by the steps.
            float swing = i == 0 || i == steps ? 0 : (i % 2 ? 0.7f : -0.7f) * ShapeNoise(seed, i);
            corners.Add(at + way * (static_cast<float>(i) / static_cast<float>(steps)) + side * swing);
        }
        // As the radius is the size times the canvas scale, this comes to 0.1 metres plus a
        // twentieth of the length. `IsVisible` has already ruled out a size of 0, by which this
        // divides.
        float width = radius * (0.05f + 0.1f / particle.size);
        canvas.Polyline(corners, width, color.Faded(0.3f));
        canvas.Polyline(corners, width * 0.5f, color);
        canvas.Polyline(corners, width * 0.22f, Whitened(color, 1));
    }

    /// The blade crosses the arc in the first third of its life; the tail follows it.
    void Slash() {
        constexpr int steps = 24;
        // Starts at 0.6 of the arc and reaches its end at progress 0.2. The tail grows with the
        // square of progress, so it sets off slowly and has come to 0.8 when the particle ends.
        float head = std::min(0.6f + particle.progress * 2, 1.0f); // who stands ahead has been hit already
        float tail = particle.progress * particle.progress * 0.8f;
        // `step` runs from the tail to the head, `depth` from the outer edge at 0 to the inner one
        // at 1. The arc spans `spread` to both sides of `yaw`: share 0.6 lies at `yaw` plus a
        // fifth of `spread`.
        auto point = [&](int step, float depth) {
            float along = static_cast<float>(step) / steps;
            float angle = particle.yaw + particle.spread * (2 * std::lerp(tail, head, along) - 1);
            // Squaring `along` moves the thickest place from the middle to about 0.71 of the way,
            // nearer the head. At both ends the sine is 0, so the crescent runs out into points.
            float thickness = 0.42f * std::sin(along * along * glm::pi<float>());
            return world.At(particle.center + Rotation::DirectionOf(angle) * (particle.size * (1 - thickness * depth)))
                .at;
        };
        const struct {
            float from, to;
            Color color;
        } bands[]{{0, 0.3f, Whitened(color, 0.85f)}, {0.3f, 0.65f, color.Faded(0.85f)}, {0.65f, 1, color.Faded(0.35f)}};
        Corners edge;
        for (int i = 0; i < steps; ++i) {
            for (const auto& [from, to, shown] : bands) {
                // Neighbouring bands and steps use the same corner points, so no gaps open between
                // the tiles.
                canvas.FillTile({point(i, from), point(i + 1, from), point(i + 1, to), point(i, to)}, shown);
            }
            edge.Add(point(i + 1, 0));
        }
        canvas.Polyline(edge, 2, bands[0].color);
    }

    void Beam() {
        // Both trails fade out completely six radii above the particle, so the beam has no visible
        // upper end.
        glm::vec2 top = at - glm::vec2(0, radius * 6);
        canvas.Trail({at, radius * 2.6f, color}, {top, radius * 2, color.Faded(0)}, 0.5f);
        canvas.Trail({at, radius, Whitened(color, 0.9f)}, {top, radius * 0.6f, color.Faded(0)}, 0.5f);
        canvas.Haze(at, glm::vec2(1.3f, 0.8f) * radius, 0.2f, Whitened(color, 0.5f), 0.5f);
    }

    void Shine() { GroundHaze(0.15f, color, 0.85f); }

    void Scorch() { GroundHaze(0.5f, color, 0); }

    void Splat() {
        Color lit = world.Lit(Darkened(color, 0.25f));
        world.Disc(Ground(), particle.size * 0.55f, lit);
        for (int i = 0; i < 7; ++i) {
            // Blobs land 0.55 to 1.1 sizes from the middle and shrink with the distance: the
            // nearest have a radius of 0.235 sizes, the farthest 0.07. Seven steps of 51.4 degrees
            // go round once.
            float away = 0.55f + 0.55f * ShapeNoise(particle.turn, i);
            glm::vec3 way = Rotation::DirectionOf(particle.turn + static_cast<float>(i) * 51.4f);
            world.Disc(Ground() + way * (particle.size * away), particle.size * (0.4f - 0.3f * away), lit);
        }
    }

    void Cracks() {
        constexpr int cracks = 11;
        constexpr int joints = 5;
        for (int i = 0; i < cracks; ++i) {
            glm::vec3 from = Ground();
            // Negative indexes keep the noise for lengths apart from that for bends, whose indexes
            // start at 1.
            float length = particle.size * (0.55f + 0.45f * ShapeNoise(particle.turn, -i));
            for (int joint = 1; joint <= joints; ++joint) {
                float bend = 26 * (ShapeNoise(particle.turn, i * joints + joint) - 0.5f);
                // The direction is taken from the centre anew for each joint, not from the joint
                // before. Cracks stand about 33 degrees apart and bend by at most 13 to either
                // side, so neighbours can't cross.
                glm::vec3 way = Rotation::DirectionOf(particle.turn + static_cast<float>(i) * 360 / cracks + bend);
                glm::vec3 to = Ground() + way * (length * static_cast<float>(joint) / joints);
                canvas.Line(world.At(from).at, world.At(to).at,
                            radius * 0.011f * static_cast<float>(joints + 1 - joint), color);
                from = to;
            }
        }
    }

private:
    static glm::vec2 Across(glm::vec2 way) { return {-way.y, way.x}; }
    // The ground is the plane at height 0, whatever the height of the particle.
    glm::vec3 Ground() const { return {particle.center.x, 0, particle.center.z}; }
    /// Degrees; what lies on the ground no longer turns.
    float Tumble() const { return particle.turn + (particle.velocity == glm::vec3(0) ? 0 : particle.age * 300); }

    /// Where it flies on the canvas, as a unit vector.
    glm::vec2 Heading() const {
        // Projects a second place, a tenth of the velocity ahead, and compares the two on the
        // canvas. At rest or in flight straight along the view they nearly coincide; dividing by
        // that length would give no usable direction, so `turn` decides.
        glm::vec2 way = world.At(particle.center + particle.velocity * 0.1f).at - at;
        float length = glm::length(way);
        return length > 1e-3f ? way / length : DirectionAt(particle.turn);
    }

    /// A disc drawn out to a tip, which lies `length` radii from its middle.
    void Teardrop(glm::vec2 center, float size, glm::vec2 way, float length, const Color& shown) {
        // Close to 1 the tip would hardly leave the disc, and below 1 the arc cosine has no value.
        if (length < 1.1f) return canvas.FillCircle(center, size, shown);
        constexpr int steps = 8;
        // Where a straight line from the tip touches the circle, measured from `way`. With length
        // 2 that is 60 degrees, so the arc runs from 60 to 300 degrees and the tip closes the
        // outline without a kink.
        float tangent = std::acos(1 / length);
        Corners corners;
        corners.Add(center + way * (size * length));
        for (int i = 0; i <= steps; ++i) {
            float angle = std::lerp(tangent, glm::two_pi<float>() - tangent, static_cast<float>(i) / steps);
            corners.Add(center + (way * std::cos(angle) + Across(way) * std::sin(angle)) * size);
        }
        canvas.FillConvex(corners, shown);
    }

    void GroundHaze(float solid, const Color& shown, float glow) {
        // A circle on the ground looks flatter the lower the view: for a unit `forward` it stays
        // round from straight above and is half as high when looking down at 30 degrees.
        float flattening = std::abs(world.GetProjection().forward.y);
        canvas.Haze(world.At(Ground()).at, {radius, radius * flattening}, solid, shown, glow);
    }

    WorldCanvas& world;
    Canvas& canvas;
    const ParticleLook& particle;
    const Color& color;
    glm::vec2 at;
    float radius;
};

} // namespace

// Shapes on the ground get passes of their own, and smoke and puffs go with the bodies. A shape
// that isn't named here lands in `Lights`.
ViewPass PassOf(ParticleShape shape) {
    switch (shape) {
    case ParticleShape::Scorch:
    case ParticleShape::Splat:
    case ParticleShape::Cracks: return ViewPass::Stains;
    case ParticleShape::Wave:
    case ParticleShape::Shine: return ViewPass::Marks;
    case ParticleShape::Smoke:
    case ParticleShape::Puff: return ViewPass::Bodies;
    default: return ViewPass::Lights;
    }
}

// The visibility test comes before any drawing, and some shapes rely on it for a size above 0. The
// switch has no default: a new shape draws nothing until it has a case here, although `PassOf`
// already gives it a pass.
void DrawParticle(WorldCanvas& canvas, ParticleShape shape, const ParticleLook& particle) {
    ParticlePainter painter(canvas, particle);
    if (!painter.IsVisible()) return;
    switch (shape) {
    case ParticleShape::Spark: return painter.Spark();
    case ParticleShape::Ball: return painter.Ball();
    case ParticleShape::Smoke: return painter.Smoke();
    case ParticleShape::Streak: return painter.Streak();
    case ParticleShape::Star: return painter.Star();
    case ParticleShape::Leaf: return painter.Leaf();
    case ParticleShape::Wave: return painter.Wave();
    case ParticleShape::Flash: return painter.Flash();
    case ParticleShape::Puff: return painter.Puff();
    case ParticleShape::Flame: return painter.Flame();
    case ParticleShape::Drop: return painter.Drop();
    case ParticleShape::Shard: return painter.Shard();
    case ParticleShape::Bubble: return painter.Bubble();
    case ParticleShape::Cross: return painter.Cross();
    case ParticleShape::Bolt: return painter.Bolt();
    case ParticleShape::Slash: return painter.Slash();
    case ParticleShape::Beam: return painter.Beam();
    case ParticleShape::Shine: return painter.Shine();
    case ParticleShape::Scorch: return painter.Scorch();
    case ParticleShape::Splat: return painter.Splat();
    case ParticleShape::Cracks: return painter.Cracks();
    }
}

} // namespace engine
