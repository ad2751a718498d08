/*
 * Draws rigged models as flat, shaded and outlined shapes, sorted from far to near. The
 * constructor sets up a view space around an anchor. Add poses a rig and lists its shapes, each
 * followed by all that sits on it; Draw walks this tree, sorts siblings by depth and paints ink,
 * fill, marks and gloss. Several models can be added before one Draw and are then sorted together,
 * as an item is with its holder. The painters of a thread share their buffers, so one has to be
 * finished before the next is made.
 */
#include "engine/models/ModelPainter.h"

#include "engine/core/IdleClock.h"
#include "engine/models/Tracer.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float largeUnit = 150;     // pixels; a model whose unit is longer shows its fine pieces and its shades
constexpr float largeInPicture = 70; // the same on screens; a battle draws crowds anew in every frame
constexpr float inkWidth = 0.17f;    // pixels, times the root of a unit's pixels: large pictures get finer lines
constexpr float smallestShaded = 14; // pixels of height
constexpr float slit = 0.86f;        // how far shut eyes are squeezed
constexpr float slitOnly = 0.62f;    // from here on, eyes are dark slits; an open one without its pupil looks hollow
constexpr float blinkPeriod = 3.7f;  // seconds
constexpr float blinkTime = 0.12f;
constexpr Color gloss = Rgb(0xFFFFFF, 110);
constexpr Color groundShadow = Rgb(0x141B40, 105);

bool IsShownAt(Detail detail, bool isLarge) {
    return detail == Detail::Always || (detail == Detail::Large) == isLarge;
}

/// Grows around points and circles.
struct Extent {
    // Starts inside out, so that the first point sets both corners. While nothing is taken, `Area`
    // gives an empty rectangle instead of a negative one.
    glm::vec2 low{1e9f};
    glm::vec2 high{-1e9f};

    void Take(glm::vec2 point, float radius) {
        low = glm::min(low, point - radius);
        high = glm::max(high, point + radius);
    }
    Rect Area() const { return low.x > high.x ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y}; }
};

} // namespace

/// What the shapes of one model have in common while they are placed.
struct ModelPainter::Subject {
    const Rig& rig;
    const Showing& showing;
    float unit; // canvas units
    float ink;
    float squint;
    bool isLarge;
};

/// A shape in view space. Those that sit on it follow it in the list, up to `end`.
struct ModelPainter::Placed {
    const Rig* rig;
    const Rig::Shape* shape;
    Frame frame;
    Swatch swatch;
    Tinge tinge;
    float depth;
    float nearer; // than its siblings and what it sits on
    float ink;
    float squint;
    bool isLarge;
    bool isInked = false;
    // A range in the tracer's facets. Those added while drawing go behind all of these, so the
    // ranges stay valid.
    std::size_t firstFacet = 0;
    std::size_t endFacet = 0;
    std::size_t end = 0;
    Rect bounds;
};

struct ModelPainter::Buffers {
    Tracer tracer;
    std::vector<Placed> placed;
    std::vector<Frame> posed;
    std::vector<Frame> bones; // in view space
    std::vector<std::pair<float, int>> order;

    static Buffers& Shared() {
        thread_local Buffers shared;
        return shared;
    }
};

ModelPainter::ModelPainter(WorldCanvas& canvas, const glm::vec3& anchor, Stance stance)
    : canvas(canvas), pixelsPerUnit(canvas.Flat().PixelsPerUnit()), buffers(Buffers::Shared()) {
    const Projection& projection = canvas.GetProjection();
    Projection::Spot spot = projection.At(anchor);
    // Turns world axes into x right, y down and z ahead, and scales them so that lengths at the
    // anchor come out in canvas units. The eye becomes the origin.
    view.axes = glm::transpose(glm::mat3(projection.right, -projection.up, projection.forward)) * spot.scale;
    view.origin = view.axes * -projection.eye;
    // Leaning models get no perspective of their own even if the camera has one; the tracer is
    // then given 0 as the distance.
    bool hasPerspective = stance != Stance::Leaning && !projection.isFlat;
    buffers.tracer.Begin(projection.center, hasPerspective ? spot.depth * spot.scale : 0, pixelsPerUnit);
    buffers.placed.clear();
}

void ModelPainter::Draw(WorldCanvas& canvas, const Rig& rig, const Showing& showing) {
    ModelPainter painter(canvas, showing.place.origin, rig.stance);
    painter.Add(rig, showing);
    painter.Draw();
}

// `showing` is needed only during the call, but the rig must live until Draw is done, as the list
// keeps pointers into it.
void ModelPainter::Add(const Rig& rig, const Showing& showing) {
    Frame root = view * showing.place.Scaled(glm::vec3(rig.scale));
    float unit = glm::length(root.axes[1]);
    // Skips a model whose unit covers a pixel or less. Asked this way round, the test also stops a
    // size that is not a number.
    if (!(unit * pixelsPerUnit > 1)) return;
    if (showing.bones.empty()) rig.Place(showing.pose, showing.time, buffers.posed);
    buffers.bones.clear();
    for (const Frame& bone : showing.bones.empty() ? buffers.posed : showing.bones)
        buffers.bones.push_back(root * bone);

    // Eyes shut for the last 0.12 of every 3.7 seconds, from 3.58 on, unless the idle clock rests.
    bool blinks = !idleClock->IsResting() && std::fmod(showing.time, blinkPeriod) > blinkPeriod - blinkTime;
    // Ink grows with the root of the model's size: 100 pixels to a unit give lines of 1.7 pixels,
    // 400 give 3.4. A blink counts as a full squint, so `squint` lies between 0 and 0.86.
    Subject subject{.rig = rig,
                    .showing = showing,
                    .unit = unit,
                    .ink = inkWidth * std::sqrt(unit * pixelsPerUnit) / pixelsPerUnit,
                    .squint = slit * (blinks ? 1 : std::clamp(showing.pose[Joint::Squint], 0.0f, 1.0f)),
                    .isLarge = unit * pixelsPerUnit > (canvas.GetProjection().isFlat ? largeInPicture : largeUnit)};
    for (int shape : rig.roots) Place(subject, shape);
}

// Needs the bones of `holding` filled in, as the hand's frame is read from them and not posed
// here. A holder without this bone shows no item.
void ModelPainter::AddHeld(const Rig& item, const Rig& holder, const Showing& holding) {
    int hand = holder.FindBone("WeaponHolder_R");
    if (hand == Rig::none) return;
    Add(item, {.place = holding.place.Scaled(glm::vec3(holder.scale)) * holding.bones[hand], .tinge = holding.tinge});
}

void ModelPainter::Place(const Subject& subject, int shapeIndex) {
    const Rig::Shape& shape = subject.rig.shapes[shapeIndex];
    const Showing& showing = subject.showing;
    // With tinges by bone a null one hides the shape, without them the bone's `isHidden` does. In
    // both cases, and when the detail does not fit, all that sits on the shape is left out as
    // well.
    const Tinge* tinge = showing.boneTinges.empty() ? &showing.tinge : showing.boneTinges[shape.bone];
    if (showing.boneTinges.empty() && subject.rig.bones[shape.bone].isHidden) return;
    if (!tinge || !IsShownAt(shape.detail, subject.isLarge)) return;

    Tracer& tracer = buffers.tracer;
    Frame frame = buffers.bones[shape.bone] * shape.frame;
    std::size_t firstFacet = tracer.facets.size();
    // A shape without colour gets no facets but keeps its entry in the list, so that its children
    // are still drawn.
    if (shape.swatch.color.a > 0) tracer.Trace(shape, frame, subject.isLarge);
    Extent extent;
    for (const Facet& facet : std::span(tracer.facets).subspan(firstFacet)) {
        for (glm::vec2 point : tracer.PointsOf(facet)) extent.Take(point, facet.radius);
    }
    // An index and not a reference, as placing the children can move the list in memory.
    std::size_t index = buffers.placed.size();
    buffers.placed.push_back({.rig = &subject.rig,
                              .shape = &shape,
                              .frame = frame,
                              .swatch = shape.isMain && showing.main ? *showing.main : shape.swatch,
                              .tinge = *tinge,
                              .depth = tracer.DistanceTo(frame(shape.middle)),
                              .nearer = shape.nearer * subject.unit,
                              .ink = subject.ink,
                              .squint = subject.squint,
                              .isLarge = subject.isLarge,
                              .firstFacet = firstFacet,
                              .endFacet = tracer.facets.size(),
                              .bounds = extent.Area()});
    for (int child : shape.children) Place(subject, child);
    // A shape at 0 with two childless children at 1 and 2 ends at 3, its first child at 2.
    // Stepping from `end` to `end` thus visits siblings only.
    buffers.placed[index].end = buffers.placed.size();
}

Rect ModelPainter::Bounds() const {
    Extent extent;
    for (const Placed& placed : buffers.placed) {
        // Shapes without facets have empty bounds, which say nothing about where the model is.
        if (placed.firstFacet == placed.endFacet) continue;
        extent.Take({placed.bounds.x, placed.bounds.y}, placed.ink);
        extent.Take({placed.bounds.Right(), placed.bounds.Bottom()}, placed.ink);
    }
    return extent.Area();
}

void ModelPainter::Draw() {
    DrawSorted(0, buffers.placed.size(), Rig::none);
}

/// Sorts siblings, and their parent among them. Each is drawn in one go with all that sits on it.
void ModelPainter::DrawSorted(std::size_t first, std::size_t end, int parent) {
    constexpr float steps = 16; // to a canvas unit; depths that are nearly equal keep the order of the file
    auto& order = buffers.order;
    // Nested calls push their entries behind these and take them off again, so one list serves the
    // whole recursion.
    std::size_t start = order.size();
    auto add = [&](std::size_t index, float nearer) {
        // Far shapes get low numbers and come first. Depths of 3 and 3.02 both round to -48; the
        // pairs then compare by index, which puts a parent before what sits on it.
        order.emplace_back(std::floor(0.5f + (nearer - buffers.placed[index].depth) * steps), index);
    };
    if (parent != Rig::none) add(parent, 0);
    for (std::size_t index = first; index < end; index = buffers.placed[index].end)
        add(index, buffers.placed[index].nearer);
    std::sort(order.begin() + static_cast<std::ptrdiff_t>(start), order.end());

    for (std::size_t i = start, count = order.size(); i < count; ++i) {
        int index = order[i].second;
        const Placed& placed = buffers.placed[index];
        // A joined child may come before its parent, whose ink must lie below both. So the ink of
        // the whole group is drawn at whichever comes first.
        if (parent != Rig::none && (index == parent || placed.shape->isJoined)) DrawInk(parent);
        index == parent ? DrawFill(index) : DrawSorted(index + 1, placed.end, index);
    }
    order.resize(start);
}

/// With all that is joined to it, so that no line runs between them.
void ModelPainter::DrawInk(int index) {
    Placed& placed = buffers.placed[index];
    // A joined shape is reached through its parent and again at its own turn; only the first
    // draws.
    if (std::exchange(placed.isInked, true)) return;
    // Ink lies below the whole shape, and would darken one that fades.
    float alpha = placed.tinge.alpha;
    Color ink = Shown(placed.swatch.ink, placed, placed.shape->finish).Faded(alpha * alpha);
    for (std::size_t i = placed.firstFacet; i < placed.endFacet && placed.shape->outline > 0; ++i) {
        const Facet& facet = buffers.tracer.facets[i];
        if (facet.isInked) Fill(facet, ink, placed.bounds, placed.ink * placed.shape->outline);
    }
    for (std::size_t child = index + 1; child < placed.end; child = buffers.placed[child].end) {
        if (buffers.placed[child].shape->isJoined) DrawInk(static_cast<int>(child));
    }
}

void ModelPainter::DrawFill(int index) {
    const Placed& placed = buffers.placed[index];
    const Rig::Shape& shape = *placed.shape;
    Tracer& tracer = buffers.tracer;
    if (shape.kind == PieceShape::Glow) {
        float radius = glm::length(placed.frame.axes[0]) * tracer.Zoom(placed.frame.origin);
        return canvas.Flat().Glow(tracer.Project(placed.frame.origin), radius, placed.tinge(placed.swatch.color));
    }
    // Shading lays a lit area over a darker base, which would show through a translucent colour.
    // Shapes that fail the test get a single layer.
    bool isShaded = placed.isLarge && shape.finish <= Finish::Glossy && shape.kind != PieceShape::Polygon &&
                    placed.bounds.height * pixelsPerUnit > smallestShaded && placed.swatch.color.a == 1;
    auto fillAll = [&](std::size_t first, std::size_t end, bool arePlanes, auto paintOf) {
        for (std::size_t i = first; i < end; ++i) {
            const Facet& facet = tracer.facets[i];
            if (facet.light.has_value() != arePlanes) continue;
            Fill(facet, paintOf(facet.swatch ? *facet.swatch : placed.swatch, facet), placed.bounds);
        }
    };
    auto blend = [&](const Color& top, const Color& bottom) {
        return Paint(Shown(top, placed, shape.finish), Shown(bottom, placed, shape.finish));
    };
    // Facets without a `light` of their own come first. With shading they form the dark base, and
    // what the lit area leaves free looks shadowed.
    fillAll(placed.firstFacet, placed.endFacet, false, [&](const Swatch& swatch, const Facet&) {
        return isShaded ? blend(Mix(swatch.color, swatch.shade, 0.6f), swatch.shade)
                        : PaintOf(swatch, placed, shape.finish);
    });
    if (isShaded && placed.firstFacet < placed.endFacet) {
        std::size_t first = tracer.facets.size();
        tracer.TraceLight(shape, placed.frame, tracer.facets[placed.firstFacet]);
        fillAll(first, tracer.facets.size(), false, [&](const Swatch& swatch, const Facet&) {
            return blend(swatch.light, Mix(swatch.color, swatch.shade, 0.2f));
        });
    }
    fillAll(placed.firstFacet, placed.endFacet, true, [&](const Swatch& swatch, const Facet& facet) {
        // Positive light mixes towards the light colour, negative towards the shade. At -0.8 the
        // colour is 80 percent shade, and its lower end takes 20 percent ink.
        float light = shape.finish <= Finish::Glossy ? *facet.light : 0;
        Color color = Mix(swatch.color, light > 0 ? swatch.light : swatch.shade, std::abs(light));
        return blend(color, light < 0 ? Mix(color, swatch.ink, -0.25f * light) : color);
    });
    DrawMarks(placed);
    if (shape.finish == Finish::Glossy) DrawGloss(placed);
}

void ModelPainter::DrawMarks(const Placed& placed) {
    const Rig::Shape& shape = *placed.shape;
    Tracer& tracer = buffers.tracer;
    bool isTurned = shape.kind == PieceShape::Ellipsoid || shape.kind == PieceShape::Cone;
    for (const Rig::Band& band : shape.bands) {
        std::size_t facet = tracer.facets.size();
        if (isTurned && IsShownAt(band.detail, placed.isLarge)) tracer.TraceBand(shape, placed.frame, band);
        if (facet < tracer.facets.size())
            Fill(tracer.facets[facet], PaintOf(band.swatch, placed, shape.finish), placed.bounds);
    }
    for (int index : shape.patches) {
        const Rig::Shape& patch = placed.rig->shapes[index];
        if (!IsShownAt(patch.detail, placed.isLarge)) continue;
        // Pupils and glints, which blink on top of an eye, would stay as slits of their own.
        if (patch.blinks && patch.detail == Detail::Large && placed.squint > slitOnly) continue;
        std::size_t facet = tracer.facets.size();
        // Only patches that blink are squeezed. The pose alone passes `slitOnly` from a squint of
        // about 0.72 on, since 0.72 times 0.86 is 0.62.
        tracer.TracePatch(patch, placed.frame, placed.isLarge, patch.blinks ? placed.squint : 0);
        if (facet == tracer.facets.size()) continue;
        const Facet& seen = tracer.facets[facet];
        if (patch.outline > 0)
            Fill(seen, Shown(patch.swatch.ink, placed, patch.finish), {}, placed.ink * patch.outline);
        Fill(seen, PaintOf(patch.swatch, placed, patch.finish), placed.bounds);
    }
}

void ModelPainter::DrawGloss(const Placed& placed) {
    const Rect& bounds = placed.bounds;
    float size = std::min(bounds.width, bounds.height);
    // y grows downwards, so the spot lies up and to the left of the middle: 19 and 60 away for
    // bounds of 100 by 200. Its size follows the shorter side.
    glm::vec2 place = bounds.Center() - glm::vec2(0.19f * bounds.width, 0.3f * bounds.height);
    canvas.Flat().FillEllipse(place, glm::vec2(0.12f, 0.055f) * size, placed.tinge(gloss), -32);
}

// Polygons get the top and bottom of `bounds`, those of the whole shape, so that all its facets
// share one gradient. A radius makes the facet a circle around its first point.
void ModelPainter::Fill(const Facet& facet, const Paint& paint, const Rect& bounds, float grow) {
    std::span<const glm::vec2> points = buffers.tracer.PointsOf(facet);
    if (facet.radius > 0) return canvas.Flat().FillCircle(points[0], facet.radius + grow, paint);
    canvas.Flat().FillPolygon(points, paint,
                              {.top = bounds.y, .bottom = bounds.Bottom(), .grow = grow, .isConvex = facet.isConvex});
}

// Luminous colours skip the light of the scene but still take the tinge.
Color ModelPainter::Shown(const Color& color, const Placed& placed, Finish finish) const {
    return placed.tinge(finish == Finish::Luminous ? color : canvas.Lit(color));
}

Paint ModelPainter::PaintOf(const Swatch& swatch, const Placed& placed, Finish finish) const {
    // Flat and luminous stand behind `Glossy` in the enum and get one even colour; comparisons by
    // order here rely on that.
    if (finish > Finish::Glossy) return Shown(swatch.color, placed, finish);
    return {Shown(swatch.light, placed, finish), Shown(Mix(swatch.color, swatch.shade, 0.7f), placed, finish)};
}

void DrawRoundShadow(WorldCanvas& canvas, glm::vec3 place, float radius, float alpha) {
    // The shadow stays on the ground however high its owner is.
    place.y = 0;
    if (radius > 0) canvas.Disc(place, radius, groundShadow.Faded(alpha));
}

} // namespace engine
