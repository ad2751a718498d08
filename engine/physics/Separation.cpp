#include "engine/physics/Separation.h"

#include "engine/physics/SeparatingAxes.h"

namespace engine {
namespace {

using Core = PlacedShape::Core;

Separation FromPointToCore(glm::vec3 point, const PlacedShape& box) {
    glm::vec3 local = (point - box.center) * box.axes;
    glm::vec3 outside = local - glm::clamp(local, -box.halfCore, box.halfCore);
    float squared = glm::dot(outside, outside);
    if (squared > 1e-12f) {
        float distance = std::sqrt(squared);
        return {distance, box.axes * (outside / distance)};
    }
    // Inside: the way out is through the nearest face.
    glm::vec3 depth = box.halfCore - glm::abs(local);
    int face = depth.x <= depth.y && depth.x <= depth.z ? 0 : depth.z <= depth.y ? 2 : 1;
    return {-depth[face], local[face] < 0 ? -box.axes[face] : box.axes[face]};
}

Separation BetweenBoxes(const PlacedShape& a, const PlacedShape& b) {
    constexpr float edgeHandicap = 1e-3f; // faces give steadier normals, so an edge pair must be clearly better
    Separation best{-std::numeric_limits<float>::max(), {0, 1, 0}};
    glm::vec3 between = a.center - b.center;
    ForEachSeparatingAxis(a, b, [&](glm::vec3 axis, bool isEdgePair) {
        float along = glm::dot(between, axis);
        float distance = std::abs(along) - a.ReachAlong(axis) - b.ReachAlong(axis);
        if (distance - (isEdgePair ? edgeHandicap : 0) > best.distance) best = {distance, along < 0 ? -axis : axis};
        return true;
    });
    return best;
}

/// Where on a line, from 0 to 1, it comes nearest to a box core at the origin.
float NearestOnLine(glm::vec3 start, glm::vec3 way, glm::vec3 halfCore) {
    // Half the squared distance to the core has a slope that only rises, and is straight between the places where the
    // line crosses the planes of a face. So the zero is found by narrowing down to one straight piece.
    auto slopeAt = [&](float t) {
        glm::vec3 point = start + way * t;
        return glm::dot(way, point - glm::clamp(point, -halfCore, halfCore));
    };
    float low = 0, high = 1;
    float lowSlope = slopeAt(0), highSlope = slopeAt(1);
    if (lowSlope >= 0) return 0;
    if (highSlope <= 0) return 1;
    for (int i = 0; i < 3; ++i) {
        if (std::abs(way[i]) <= 1e-9f) continue;
        for (float face : {-halfCore[i], halfCore[i]}) {
            float crossing = (face - start[i]) / way[i];
            if (crossing <= low || crossing >= high) continue;
            float slope = slopeAt(crossing);
            if (slope < 0) {
                low = crossing;
                lowSlope = slope;
            } else {
                high = crossing;
                highSlope = slope;
            }
        }
    }
    return low + (high - low) * (-lowSlope / (highSlope - lowSlope));
}

Separation FromLineToCore(const PlacedShape& line, const PlacedShape& box) {
    glm::vec3 half = line.axes[1] * line.halfCore.y;
    glm::vec3 start = (line.center - half - box.center) * box.axes;
    glm::vec3 way = (2.0f * half) * box.axes;
    float nearest = NearestOnLine(start, way, box.halfCore);
    Separation found = FromPointToCore(line.center + half * (2 * nearest - 1), box);
    return found.distance > 1e-6f ? found : BetweenBoxes(line, box);
}

Separation Flip(Separation found) {
    return {found.distance, -found.normal};
}

Separation BetweenCores(const PlacedShape& a, const PlacedShape& b) {
    if (a.core == Core::Point) return FromPointToCore(a.center, b);
    if (b.core == Core::Point) return Flip(FromPointToCore(b.center, a));
    if (a.core == Core::Line) return FromLineToCore(a, b);
    if (b.core == Core::Line) return Flip(FromLineToCore(b, a));
    return BetweenBoxes(a, b);
}

} // namespace

Separation FindSeparation(const PlacedShape& a, const PlacedShape& b) {
    Separation found = BetweenCores(a, b);
    found.distance -= a.radius + b.radius;
    return found;
}

} // namespace engine
