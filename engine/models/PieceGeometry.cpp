/*
 * Turns the description of a piece into points: links along capsules and chains, flat outlines,
 * patches on a ball, and frames for what sits on a surface. Outlines and patches start from
 * `FlatCorners`, which rounds the listed corners or falls back to an ellipse. `ChainPoint` serves
 * links and surface frames alike, so that what is attached to a chain follows the same curve as
 * its links.
 */
#include "engine/models/PieceGeometry.h"

#include "engine/draw/Outlines.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

namespace engine {
namespace {

constexpr float thinnest = 1e-3f;
constexpr float longChain = 0.55f; // units; shorter ones may be angular in a small picture
constexpr float leafDepth = 0.3f;  // share of its width, unless its size says otherwise

glm::vec4 PointOf(const std::vector<float>& numbers) {
    glm::vec4 point(0);
    std::copy_n(numbers.begin(), std::min<std::size_t>(numbers.size(), 4), &point.x);
    return point;
}

/// Place and width at a share of a capsule's or chain's length, on a Catmull-Rom spline.
glm::vec4 ChainPoint(const Piece& piece, float share) {
    // A straight piece starts at the origin and runs up y, its width going from full to the
    // taper's share of it. The share is not clamped here, unlike below.
    if (piece.shape == PieceShape::Capsule || piece.points.size() < 2) {
        glm::vec3 size = SizeOf(piece);
        return {0, size.y * share, 0, size.x * glm::mix(1.0f, TaperOf(piece), share)};
    }
    int last = static_cast<int>(piece.points.size()) - 1;
    float place = std::clamp(share, 0.0f, 1.0f) * static_cast<float>(last);
    // The last point belongs to the span before it: with 4 points, share 1 gives place 3, index 2
    // and t 1, so `index + 1` stays in the list.
    int index = std::min(static_cast<int>(place), last - 1);
    float t = place - static_cast<float>(index);
    glm::vec4 b = PointOf(piece.points[index]);
    glm::vec4 c = PointOf(piece.points[index + 1]);
    // A missing neighbour is mirrored from the span's other end. With just two points the higher
    // terms cancel, which leaves a straight line.
    glm::vec4 a = index > 0 ? PointOf(piece.points[index - 1]) : 2.0f * b - c;
    glm::vec4 d = index + 2 <= last ? PointOf(piece.points[index + 2]) : 2.0f * c - b;
    return b + 0.5f * t * (c - a + t * (2.0f * a - 5.0f * b + 4.0f * c - d + t * (3.0f * (b - c) + d - a)));
}

/// Chaikin's corner cutting. A corner that is listed twice stays sharp.
std::vector<glm::vec2> CutCorners(const std::vector<glm::vec2>& corners) {
    std::vector<glm::vec2> cut;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        // Each pass doubles the count. Between two equal corners both new points fall on that
        // corner, so it survives as a pair.
        for (float share : {0.25f, 0.75f})
            cut.push_back(glm::mix(corners[i], corners[(i + 1) % corners.size()], share));
    }
    return cut;
}

/// The piece's points, or else the ellipse of its size.
std::vector<glm::vec2> FlatCorners(const Piece& piece, int ellipseSteps, bool isLarge) {
    std::vector<glm::vec2> corners;
    for (const std::vector<float>& numbers : piece.points) corners.emplace_back(PointOf(numbers));
    for (int cuts = !piece.isRounded ? 0 : isLarge ? 3 : 1; cuts > 0; --cuts) corners = CutCorners(corners);
    corners.erase(std::unique(corners.begin(), corners.end()), corners.end());
    if (!corners.empty()) return corners;
    for (int i = 0; i < ellipseSteps; ++i) {
        float degrees = 360.0f * static_cast<float>(i) / static_cast<float>(ellipseSteps);
        corners.push_back(DirectionAt(degrees) * glm::vec2(piece.size.value) / 2.0f);
    }
    return corners;
}

} // namespace

glm::vec3 SpherePoint(glm::vec2 degrees) {
    glm::vec2 angle = glm::radians(degrees);
    return {std::sin(angle.x) * std::cos(angle.y), std::sin(angle.y), std::cos(angle.x) * std::cos(angle.y)};
}

glm::mat3 Aimed(const glm::vec3& direction) {
    float length = glm::length(direction);
    if (length < thinnest) return glm::mat3(1);
    // Straight down has no single shortest turn, so a fixed half turn about z is used from just
    // short of it.
    if (direction.y < -0.9999f * length) return Frame::Turned({0, 0, 180}).axes;
    return glm::mat3_cast(glm::quat(glm::vec3(0, 1, 0), direction / length));
}

glm::vec3 SizeOf(const Piece& piece) {
    glm::vec3 size = piece.size.value;
    if (piece.to) size.y = glm::distance(*piece.to, piece.at) / piece.scale;
    if (piece.shape == PieceShape::Leaf && !piece.size.hasDepth) size.z *= leafDepth;
    return glm::max(size, thinnest);
}

float TaperOf(const Piece& piece) {
    return piece.taper.value_or(piece.shape == PieceShape::Capsule ? 1 : 0);
}

Frame SurfaceFrame(const Piece& piece, glm::vec2 on) {
    glm::vec3 size = SizeOf(piece);
    glm::vec3 around = SpherePoint({on.x, 0});
    auto facing = [&](const glm::vec3& normal, const glm::vec3& place) {
        // Slope of the normal in the upright plane through `around`. A level normal gives 0 and
        // tips y over by 90 degrees; one that points straight up gives 90 and no tip.
        float up = glm::degrees(std::atan2(normal.y, glm::dot(normal, around)));
        return Frame::Turned({90 - up, on.x, 0}, place);
    };
    if (piece.shape == PieceShape::Ball || piece.shape == PieceShape::Ellipsoid) {
        return facing(SpherePoint(on) / size, SpherePoint(on) * size / 2.0f);
    }
    if (piece.shape == PieceShape::Capsule || piece.shape == PieceShape::Chain) {
        constexpr float nearby = 0.01f;
        glm::vec4 point = ChainPoint(piece, on.y);
        // The difference is enlarged before `Aimed` checks its length: on a capsule 0.04 long it
        // is 0.0008, which would count as no direction, but 0.08 after the factor.
        Frame axis{Aimed(100.0f * (ChainPoint(piece, on.y + nearby) - ChainPoint(piece, on.y - nearby))), point};
        return axis * facing(around, around * point.w / 2.0f);
    }
    float taper = TaperOf(piece);
    glm::vec3 place = around * size / 2.0f * glm::mix(1.0f, taper, on.y) + glm::vec3(0, size.y * on.y, 0);
    // The side of a cone leans, so its normal rises by the loss of radius per height: width 1,
    // height 1 and taper 0 give 0.5, about 27 degrees up.
    return facing(around + glm::vec3(0, (1 - taper) * size.x / 2 / size.y, 0), place);
}

std::vector<Rig::Link> LinksOf(const Piece& piece, bool isLarge) {
    int spans = piece.shape == PieceShape::Chain ? static_cast<int>(piece.points.size()) - 1 : 1;
    bool isLong = glm::distance(glm::vec3(ChainPoint(piece, 0)), glm::vec3(ChainPoint(piece, 1))) > longChain;
    // A chain of 4 points has 3 spans, so 18 steps when large, 6 when small but long, else 3. A
    // single span is straight and needs just its ends.
    int steps = spans <= 1 ? 1 : spans * (isLarge ? 6 : isLong ? 2 : 1);
    std::vector<float> shares;
    for (int i = 0; i <= steps; ++i) shares.push_back(static_cast<float>(i) / static_cast<float>(steps));
    for (const PieceBand& band : piece.bands) shares.insert(shares.end(), {band.from, band.to});
    std::ranges::sort(shares);

    std::vector<Rig::Link> links;
    for (float share : shares) {
        // The shares are sorted by now, so of two that nearly meet the earlier one stays, which
        // avoids slivers between links.
        if (!links.empty() && share - links.back().share < 0.01f) continue;
        glm::vec4 point = ChainPoint(piece, share);
        links.push_back({point, std::max(point.w / 2, thinnest), share});
    }
    return links;
}

std::vector<glm::vec3> PolygonOf(const Piece& piece, bool isLarge) {
    glm::vec2 half = SizeOf(piece) / 2.0f;
    std::vector<glm::vec2> flat{-half, {half.x, -half.y}, half, {-half.x, half.y}};
    if (piece.shape != PieceShape::Box) flat = FlatCorners(piece, isLarge ? 32 : 12, isLarge);
    float area = 0;
    for (std::size_t i = 0; i < flat.size(); ++i) area += Cross(flat[i], flat[(i + 1) % flat.size()]);
    if (area < 0) std::ranges::reverse(flat);
    std::vector<glm::vec3> corners;
    for (glm::vec2 corner : flat) corners.emplace_back(corner, 0);
    return corners;
}

std::vector<glm::vec3> PatchOf(const Piece& piece, float scale, bool isLarge) {
    float longestEdge = isLarge ? 8 : 30; // degrees; longer ones would cut through the ball
    float extent = std::max(piece.size.value.x, piece.size.value.y) * scale;
    int steps = static_cast<int>(isLarge ? 20 + extent / 4 : 6 + extent / 14);
    std::vector<glm::vec2> flat = FlatCorners(piece, steps, isLarge);
    std::vector<glm::vec3> corners;
    for (std::size_t i = 0; i < flat.size(); ++i) {
        glm::vec2 from = flat[i] * scale;
        glm::vec2 to = flat[(i + 1) % flat.size()] * scale;
        // With a limit of 30, an edge of 50 degrees gets 2 cuts of 25. Its end is left out,
        // because the next edge starts there.
        float cuts = std::max(1.0f, std::round(glm::distance(from, to) / longestEdge));
        for (float cut = 0; cut < cuts; ++cut) corners.push_back(SpherePoint(glm::mix(from, to, cut / cuts)));
    }
    return corners;
}

bool IsConvexPolygon(std::span<const glm::vec3> corners) {
    // Corners may run either way round, as long as they do not bend both ways. Bends within 1e-7
    // count as straight, so an outline without bends passes, even an empty one.
    bool bendsLeft = false;
    bool bendsRight = false;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const glm::vec3& middle = corners[(i + 1) % corners.size()];
        float bend = Cross(middle - corners[i], corners[(i + 2) % corners.size()] - middle);
        bendsLeft |= bend > 1e-7f;
        bendsRight |= bend < -1e-7f;
    }
    return !bendsLeft || !bendsRight;
}

} // namespace engine
