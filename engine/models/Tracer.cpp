/*
 * Flattens shapes in three dimensions into polygons on the canvas. The tracing methods append
 * corners to the shared `points` and end with `Close`, which records them as a facet: a range of
 * indices with its light, ink or swatch. Where an outline is a hull, the corners are first
 * gathered in `cloud`, which `CloseHull` empties again. `Begin` has to come first, as it sets the
 * view on which projection and the number of corners depend. `Trace` makes the shape itself;
 * `TraceLight`, `TraceBand` and `TracePatch` make lit areas, stripes and patches for it.
 */
#include "engine/models/Tracer.h"

#include "engine/draw/Outlines.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float halfTurn = std::numbers::pi_v<float>;
constexpr int fewestSteps = 6; // of a circle
constexpr int mostSteps = 64;
constexpr float roundEnough = 0.08f; // small ellipses whose radii differ by less are drawn as circles: quicker
constexpr float shadeWidth = 0.13f;  // share of a large shape that lies in the shade
constexpr float thickPrism = 0.11f;  // units
constexpr glm::vec2 toSunFlat(-0.5f, -0.866f);
// Points up the canvas and towards the eye, as y grows downwards and z away from it. Its length is
// about 1, so its product with a normal is a cosine.
constexpr glm::vec3 toSun(-0.35f, -0.7f, -0.62f);

glm::vec2 Across(glm::vec2 along) {
    return {-along.y, along.x};
}

/// Twice the area; positive for corners that run clockwise on the canvas.
float AreaOf(std::span<const glm::vec2> corners) {
    float area = 0;
    for (std::size_t i = 2; i < corners.size(); ++i)
        area += Cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
    return area;
}

float LightOn(const glm::vec3& normal) {
    // Full light from a cosine of about 0.94, neither light nor shade at 0.39, full shade below
    // -0.17: surfaces at right angles to the sun are already dark.
    return std::clamp(glm::dot(glm::normalize(normal), toSun) * 1.8f - 0.7f, -1.0f, 1.0f);
}

/// Appends the convex hull of some points, by Andrew's monotone chain.
void AddHull(std::span<glm::vec2> cloud, std::vector<glm::vec2>& hull) {
    std::ranges::sort(cloud, [](glm::vec2 a, glm::vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    // The first round builds one chain from left to right, the second builds the other on the way
    // back. `start` keeps it from taking corners off the first.
    for (int side = 0; side < 2; ++side) {
        std::size_t start = hull.size();
        for (glm::vec2 point : cloud) {
            // Zero counts as well, which drops doubles and corners on a straight line.
            while (hull.size() >= start + 2 && Cross(hull.back() - hull.end()[-2], point - hull.back()) <= 0)
                hull.pop_back();
            hull.push_back(point);
        }
        // The last point of each chain is the first of the other. The cloud must not be empty, or
        // this would take a corner of what was traced before.
        hull.pop_back();
        std::ranges::reverse(cloud);
    }
}

} // namespace

void Tracer::Begin(glm::vec2 newCenter, float newFocus, float newPixelsPerUnit) {
    center = newCenter;
    focus = newFocus;
    pixelsPerUnit = newPixelsPerUnit;
    points.clear();
    facets.clear();
}

std::span<const glm::vec2> Tracer::CircleFor(float radius) const {
    static const auto circles = [] {
        std::array<std::vector<glm::vec2>, mostSteps + 1> made;
        for (int steps = fewestSteps; steps <= mostSteps; ++steps) {
            for (int i = 0; i < steps; ++i) made[steps].push_back(DirectionAt(360.0f * float(i) / float(steps)));
        }
        return made;
    }();
    // Small shapes are many, and their corners are hardly seen.
    float pixels = radius * pixelsPerUnit;
    // A radius of 4 pixels gives 6.5 and so 6 corners, one of 100 gives 50. The comparison below
    // also sends a NaN to the smallest circle.
    float steps = std::sqrt(pixels) * std::min(3.1f + pixels / 25, 5.0f);
    return circles[steps > fewestSteps ? static_cast<int>(std::min<float>(steps, mostSteps)) : fewestSteps];
}

// The direction to the eye in the shape's own coordinates. Moving along the cross product of the
// first two rows changes neither x nor y on the canvas, so it is the line of sight; of its two
// directions, the one in which z falls leads to the eye.
glm::vec3 Tracer::ToEye(const Frame& frame) {
    glm::mat3 rows = glm::transpose(frame.axes);
    glm::vec3 unseen = glm::normalize(glm::cross(rows[0], rows[1]));
    return glm::dot(unseen, rows[2]) < 0 ? unseen : -unseen;
}

void Tracer::Close(std::size_t first, Facet facet) {
    facet.first = static_cast<std::uint32_t>(first);
    facet.count = static_cast<std::uint32_t>(points.size() - first);
    // A circle is a single point with a radius. A facet that is dropped leaves its points behind,
    // where nothing refers to them.
    if (facet.count >= 3 || facet.radius > 0) facets.push_back(facet);
}

void Tracer::CloseHull() {
    std::size_t first = points.size();
    AddHull(cloud, points);
    Close(first);
    cloud.clear();
}

void Tracer::Trace(const Rig::Shape& shape, const Frame& frame, bool isLarge) {
    switch (shape.kind) {
    case PieceShape::Ellipsoid: return Ellipsoid(frame, isLarge);
    case PieceShape::Cone: return Cone(frame, shape.taper);
    case PieceShape::Leaf: return Leaf(frame);
    case PieceShape::Chain: return Chain(shape, frame, isLarge);
    case PieceShape::Polygon: return Prism(shape, frame, isLarge);
    default: return;
    }
}

void Tracer::Ellipsoid(const Frame& frame, bool isLarge) {
    // The Cholesky factor of the projected axes maps the unit circle to the silhouette.
    glm::mat3 rows = glm::transpose(frame.axes) * Zoom(frame.origin);
    float width = std::max(glm::length(rows[0]), 1e-4f);
    float shear = glm::dot(rows[0], rows[1]) / width;
    // Rows of (5, 0, 0) and (3, 4, 0) make a width of 5, a shear of 3 and a height of 4. When the
    // silhouette is nearly a line, rounding may push the difference below zero, hence the bound.
    float height = std::sqrt(std::max(glm::dot(rows[1], rows[1]) - shear * shear, 0.0f));
    glm::vec2 middle = Project(frame.origin);
    std::size_t first = points.size();
    if (!isLarge && std::abs(width - height) + std::abs(shear) < roundEnough * width) {
        points.push_back(middle);
        return Close(first, {.radius = (width + height) / 2});
    }
    for (glm::vec2 way : CircleFor(std::max(width, height + std::abs(shear)) * (isLarge ? 2 : 1))) {
        points.push_back(middle + glm::vec2(width * way.x, shear * way.x + height * way.y));
    }
    Close(first);
}

void Tracer::Cone(const Frame& frame, float taper) {
    float radius = std::max(glm::length(frame.axes[0]), glm::length(frame.axes[2]));
    std::span<const glm::vec2> circle = CircleFor(radius * std::max(taper, 1.0f));
    auto addTop = [&](std::vector<glm::vec2>& to) {
        // A taper of 0 shrinks the top to one point, so one corner is enough.
        for (glm::vec2 way : circle.first(taper > 0 ? circle.size() : 1)) {
            to.push_back(Project(frame({way.x * taper, 1, way.y * taper})));
        }
    };
    for (glm::vec2 way : circle) cloud.push_back(Project(frame({way.x, 0, way.y})));
    addTop(cloud);
    CloseHull();
    if (taper == 0 || ToEye(frame).y <= 0) return;
    std::size_t first = points.size();
    addTop(points);
    Close(first, {.isInked = false, .light = LightOn(frame.axes[1])});
}

void Tracer::Leaf(const Frame& frame) {
    glm::vec2 foot = Project(frame.origin);
    glm::vec2 axis = Project(frame({0, 1, 0})) - foot;
    float length = glm::length(axis);
    glm::vec2 along = length > 1e-3f ? axis / length : glm::vec2(0, -1);
    auto girth = [&](glm::vec2 way) {
        glm::vec2 extent(glm::dot(glm::vec2(frame.axes[0]), way), glm::dot(glm::vec2(frame.axes[2]), way));
        return glm::length(extent) * Zoom(frame.origin);
    };
    // Pointing at the eye it is still as long as it is thick.
    float missing = std::max(2 * girth(along) - length, 0.0f);
    foot -= along * (missing / 2);
    axis = along * (length + missing);
    glm::vec2 side = Across(along) * girth(Across(along));

    // A teardrop curve: widest at a third of its length.
    std::size_t first = points.size();
    for (glm::vec2 way : CircleFor((length + missing) / 2)) {
        float share = (1 - way.y) / 2;
        // The width comes to 2.6 * sqrt(share) * (1 - share), which peaks at a share of 1/3. The
        // factor 1.3 makes that peak 1, so the leaf is just as wide as `side` says.
        points.push_back(foot + axis * share + side * (way.x * std::sqrt(1 - share) * 1.3f));
    }
    Close(first);
}

void Tracer::Chain(const Rig::Shape& shape, const Frame& frame, bool isLarge, float shrink) {
    const std::vector<Rig::Link>& links = shape.links.For(isLarge);
    float scale = (glm::length(frame.axes[0]) + glm::length(frame.axes[2])) / 2;
    auto ballOf = [&](const Rig::Link& link) {
        glm::vec3 place = frame(link.place);
        float radius = link.radius * scale * Zoom(place);
        // The ball shrinks and moves towards the sun by the same length, so it touches the full
        // one from inside on the sunny side and never leaves it.
        return std::pair(Project(place) + toSunFlat * (radius * shrink), radius * (1 - shrink));
    };
    for (std::size_t i = 1; i < links.size(); ++i) {
        float share = (links[i - 1].share + links[i].share) / 2;
        const Swatch* swatch = nullptr;
        for (const Rig::Band& band : shape.bands) {
            if (share > band.from && share < band.to && (isLarge || band.detail != Detail::Large))
                swatch = &band.swatch;
        }
        auto [from, fromRadius] = ballOf(links[i - 1]);
        auto [to, toRadius] = ballOf(links[i]);
        Capsule(from, fromRadius, to, toRadius, swatch);
    }
}

void Tracer::Capsule(glm::vec2 from, float fromRadius, glm::vec2 to, float toRadius, const Swatch* swatch) {
    float length = glm::distance(from, to);
    glm::vec2 along = length > 1e-3f ? (to - from) / length : glm::vec2(0, 1);
    glm::vec2 across = Across(along);
    // The straight sides touch both circles where their normal has this much of the axis in it.
    float touch = std::clamp((fromRadius - toRadius) / std::max(length, 1e-3f), -1.0f, 1.0f);
    // Radii of 3 and 1, 4 apart, make a touch of 0.5 and a tangent of (0.87, -0.5). If one circle
    // lies within the other, the clamp leaves 1 or -1, and the outline is that of the larger.
    glm::vec2 tangent(std::sqrt(1 - touch * touch), -touch);
    std::size_t first = points.size();
    auto add = [&](glm::vec2 way, bool isEnd) {
        points.push_back((isEnd ? to : from) + (across * way.x - along * way.y) * (isEnd ? toRadius : fromRadius));
    };
    constexpr float crowded = 0.12f; // points this near a tangent point add nothing
    std::span<const glm::vec2> circle = CircleFor(std::max(fromRadius, toRadius));
    bool wasEnd = true;
    // Goes round the directions of one circle and puts each on the end it belongs to. The first
    // direction comes again after the last, only to notice a change of ends between them.
    for (std::size_t i = 0; i <= circle.size(); ++i) {
        glm::vec2 way = circle[i < circle.size() ? i : 0];
        bool isEnd = -way.y >= touch;
        if (isEnd != wasEnd) {
            for (bool end : {wasEnd, isEnd}) add({wasEnd ? tangent.x : -tangent.x, tangent.y}, end);
        }
        // Near a touch of 1 this test by y would swallow a wide arc, about 28 degrees to either
        // side at exactly 1, so there all points are kept.
        if (i < circle.size() && (std::abs(way.y + touch) > crowded || std::abs(touch) > 0.7f)) add(way, isEnd);
        wasEnd = isEnd;
    }
    Close(first, {.swatch = swatch});
}

void Tracer::Prism(const Rig::Shape& shape, const Frame& frame, bool isLarge) {
    const std::vector<glm::vec3>& corners = shape.corners.For(isLarge);
    glm::vec3 half(0, 0, shape.thickness / 2);
    auto addFace = [&](std::vector<glm::vec2>& to, float side) {
        for (const glm::vec3& corner : corners) to.push_back(Project(frame(corner + half * side)));
        return to.size() - corners.size();
    };
    if (shape.thickness == 0) return Close(addFace(points, 0), {.isConvex = shape.isConvex});

    // The silhouette lies below the faces: narrow faces with outlines of their own would bristle with miters.
    for (float side : {1.0f, -1.0f}) {
        std::size_t first = addFace(shape.isConvex ? cloud : points, side);
        if (!shape.isConvex) Close(first, {.isConvex = false});
    }
    if (shape.isConvex) CloseHull();
    bool areSidesInked = !shape.isConvex && shape.thickness > thickPrism;

    // A mirrored frame reverses the winding of all faces, which would swap the seen and the hidden
    // ones.
    float handedness = glm::determinant(frame.axes) < 0 ? 1.0f : -1.0f;
    // Judges corners that are already in `points`, and they must be the last ones there: a face
    // that is turned away is cut off again.
    auto keepIfSeen = [&](std::size_t first, float winding, const glm::vec3& normal, Facet facet) {
        facet.light = LightOn(frame.axes * normal);
        bool isSeen = AreaOf(std::span(points).subspan(first)) * handedness * winding > 0;
        isSeen ? Close(first, facet) : points.resize(first);
    };
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const glm::vec3& a = corners[i];
        const glm::vec3& b = corners[(i + 1) % corners.size()];
        std::size_t first = points.size();
        for (const glm::vec3& corner : {a - half, b - half, b + half, a + half})
            points.push_back(Project(frame(corner)));
        // This normal points outwards if the corners run counterclockwise, seen from +z with y up:
        // from (0, 0) to (1, 0) it is (0, -1, 0).
        keepIfSeen(first, 1, {b.y - a.y, a.x - b.x, 0}, {.isInked = areSidesInked});
    }
    for (float side : {1.0f, -1.0f}) {
        keepIfSeen(addFace(points, side), side, {0, 0, side}, {.isConvex = shape.isConvex, .isInked = false});
    }
}

void Tracer::TraceLight(const Rig::Shape& shape, const Frame& frame, Facet silhouette) {
    if (shape.kind == PieceShape::Chain) return Chain(shape, frame, true, 1.5f * shadeWidth);
    // A convex shape that shrinks towards one of its own points stays within itself.
    auto towardsSun = [](glm::vec2 point) { return glm::dot(point, toSunFlat); };
    glm::vec2 brightest = std::ranges::max(PointsOf(silhouette), {}, towardsSun);
    std::size_t first = points.size();
    for (std::uint32_t i = 0; i < silhouette.count; ++i) {
        // Each corner goes 0.0975 of the way. It is read by index because `push_back` may move the
        // points.
        points.push_back(glm::mix(points[silhouette.first + i], brightest, shadeWidth * 0.75f));
    }
    Close(first);
}

void Tracer::TraceBand(const Rig::Shape& shape, const Frame& frame, const Rig::Band& band) {
    bool isBall = shape.kind == PieceShape::Ellipsoid;
    glm::vec3 eye = ToEye(frame);
    // On a unit ball `level` is the height up to which rings cross the silhouette, and `front` is
    // the side of the axis that faces the eye. The bound allows the division when the view runs
    // along the axis.
    float level = std::max(std::hypot(eye.x, eye.z), 1e-3f);
    glm::vec2 front = glm::vec2(eye.x, eye.z) / level;
    float from = isBall ? 2 * band.from - 1 : band.from;
    float to = isBall ? 2 * band.to - 1 : band.to;
    // Of a ball's rings only those within `level` of its equator reach the silhouette.
    if (isBall && (eye.y > 0 || band.from <= 0)) from = std::max(from, -level);
    if (isBall && (eye.y < 0 || band.to >= 1)) to = std::min(to, level);
    // A band that reaches the pole facing the eye is seen as a cap, closed by one whole ring.
    bool isCap = isBall && (eye.y > 0 ? band.to >= 1 : band.from <= 0);
    if (from >= to && !isCap) return;
    if (from >= to) from = to = eye.y > 0 ? from : to;

    float steps = static_cast<float>(CircleFor(glm::length(frame.axes[0])).size());
    glm::vec2 middle = Project(frame.origin);
    // Adds the part of a ring that is seen, or only one of its ends.
    auto addRing = [&](float height, float direction, bool isWhole) {
        float radius = isBall ? std::sqrt(std::max(1 - height * height, 1e-6f)) : glm::mix(1.0f, shape.taper, height);
        float slope = isBall ? height / radius : 1 - shape.taper;
        // Half the arc that faces the eye; it ends where the surface normal is at right angles to
        // the view. On a cylinder, with a slope of 0, that is a quarter turn to either side.
        float half = std::acos(std::clamp(-slope * eye.y / level, -0.9999f, 1.0f));
        float count = isWhole ? std::ceil(steps * half / halfTurn) : 0;
        for (float i = 0; i <= count; ++i) {
            float angle = direction * half * (count > 0 ? 2 * i / count - 1 : 1);
            glm::vec2 way = (front * std::cos(angle) + Across(front) * std::sin(angle)) * radius;
            glm::vec3 point(way.x, height, way.y);
            points.push_back(isBall ? middle + glm::vec2(frame.axes * point) * Zoom(frame.origin)
                                    : Project(frame(point)));
        }
    };
    // Equal steps of this angle spread the corners evenly along the silhouette. A cone has
    // straight sides and gets no steps.
    float low = isBall ? std::asin(std::clamp(from / std::max(level, std::abs(from)), -1.0f, 1.0f)) : 0;
    float high = isBall ? std::asin(std::clamp(to / std::max(level, std::abs(to)), -1.0f, 1.0f)) : 0;
    float sideSteps = std::ceil((high - low) * steps / (2 * halfTurn));
    auto sideHeight = [&](float step) { return level * std::sin(glm::mix(low, high, step / sideSteps)); };
    std::size_t first = points.size();
    // The outline runs along the lower ring, up one side, back along the upper ring and down the
    // other side. Where a cap meets the silhouette, its ring touches it in one point at the back,
    // so one end is enough.
    addRing(from, 1, !(isCap && eye.y <= 0));
    for (float step = 1; step < sideSteps; ++step) addRing(sideHeight(step), 1, false);
    addRing(to, -1, !(isCap && eye.y > 0));
    for (float step = sideSteps - 1; step > 0; --step) addRing(sideHeight(step), -1, false);
    Close(first, {.isConvex = false});
}

void Tracer::TracePatch(const Rig::Shape& patch, const Frame& frame, bool isLarge, float squint) {
    const std::vector<glm::vec3>& corners = patch.corners.For(isLarge);
    glm::vec3 eye = ToEye(frame);
    // Starting from a corner that is seen makes sure that `exit` is set before it is used.
    auto start = std::ranges::find_if(corners, [&](const glm::vec3& corner) { return glm::dot(corner, eye) > 0; });
    if (start == corners.end()) return;

    glm::vec2 middle = Project(frame.origin);
    glm::mat3x2 flat = glm::mat3x2(frame.axes) * Zoom(frame.origin);
    std::size_t first = points.size();
    auto add = [&](glm::vec3 point) {
        // Only the drawn point is squeezed, down to a flat line at 1; what is seen is decided with
        // the open patch.
        point.y = glm::mix(point.y, patch.middle.y, squint);
        points.push_back(middle + flat * point);
    };
    // Where the patch goes round the back, its outline follows the ball's silhouette.
    glm::vec3 before = *start;
    glm::vec3 exit(0);
    std::size_t index = start - corners.begin();
    for (std::size_t i = 0; i < corners.size(); ++i) {
        if (++index == corners.size()) index = 0;
        const glm::vec3& corner = corners[index];
        float was = glm::dot(before, eye);
        float is = glm::dot(corner, eye);
        if ((was > 0) != (is > 0)) {
            glm::vec3 crossing = glm::normalize(glm::mix(before, corner, was / (was - is)));
            // On the way back in, corners along the silhouette join `exit` to the crossing: a
            // distance of 0.55 makes 6 steps on a large figure and 3 on a small one.
            float steps = is > 0 ? std::ceil(glm::distance(exit, crossing) * (isLarge ? 10 : 4)) : 0;
            for (float step = 1; step < steps; ++step) add(glm::normalize(glm::mix(exit, crossing, step / steps)));
            add(exit = crossing);
        }
        if (is > 0) add(corner);
        before = corner;
    }
    Close(first, {.isConvex = patch.isConvex});
}

} // namespace engine
