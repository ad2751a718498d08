/*
 * Computes how far a shape or a ray can go along a unit direction before it touches a target, and
 * the normal it meets there. Two boxes are swept by intersecting the spans in which they overlap
 * along each separating axis, and a ray against a box does the same with the box's three slabs.
 * Other pairs step forward by the distance that FindSeparation reports. No result means that
 * nothing is touched within the length.
 */
#include "engine/physics/Sweep.h"

#include "engine/physics/SeparatingAxes.h"
#include "engine/physics/Separation.h"

namespace engine {
namespace {

using Core = PlacedShape::Core;

constexpr float touchGap = 1e-4f; // a sweep stops this close to the surface

/// Finds for each separating axis during which part of the way the boxes overlap along it.
std::optional<Impact> SweepBoxes(const PlacedShape& box, glm::vec3 direction, float length, const PlacedShape& target) {
    float enter = -std::numeric_limits<float>::max();
    float leave = std::numeric_limits<float>::max();
    glm::vec3 normal = -direction;
    glm::vec3 between = box.center - target.center;
    bool meet = true;
    ForEachSeparatingAxis(box, target, [&](glm::vec3 axis, bool) {
        float along = glm::dot(between, axis);
        float speed = glm::dot(direction, axis);
        float reach = box.ReachAlong(axis) + target.ReachAlong(axis);
        // With no motion along this axis the overlap never changes: either it is there for the
        // whole way or the boxes never meet.
        if (std::abs(speed) < 1e-7f) return meet = std::abs(along) <= reach;
        // Example: between is -5 along the axis, reach 2, speed 1. They overlap from (-2 + 5) / 1
        // = 3 to (2 + 5) / 1 = 7.
        float first = (-reach - along) / speed;
        float last = (reach - along) / speed;
        if (first > last) std::swap(first, last);
        // Contact needs overlap on all axes at once, so the latest entry counts, and its axis
        // gives the normal, turned against the motion.
        if (first > enter) {
            enter = first;
            normal = speed > 0 ? -axis : axis;
        }
        leave = std::min(leave, last);
        return meet = enter <= leave;
    });
    if (!meet || leave < 0 || enter > length) return std::nullopt;
    // Already overlapping at the start: the entry axis lies behind, so the normal comes from the
    // present overlap.
    if (enter <= 0) return Impact{0, FindSeparation(box, target).normal};
    return Impact{enter, normal};
}

/// Steps forward by what the distance allows. Along a line it is convex, so no step passes the surface.
std::optional<Impact> SweepRounded(PlacedShape shape, glm::vec3 direction, float length, const PlacedShape& target) {
    constexpr int mostSteps = 64;
    glm::vec3 start = shape.center;
    float travelled = 0;
    for (int i = 0; i < mostSteps; ++i) {
        Separation gap = FindSeparation(shape, target);
        if (gap.distance <= touchGap) return Impact{travelled, gap.normal};
        // The share of each unit travelled that closes the gap. With a gap of 2 and a closing of
        // 0.5 the step is 4.
        float closing = -glm::dot(direction, gap.normal);
        // Moving sideways or away. As the distance is convex along the way, it won't shrink later
        // either.
        if (closing <= 1e-6f) return std::nullopt;
        travelled += gap.distance / closing;
        if (travelled > length) return std::nullopt;
        shape.center = start + direction * travelled;
    }
    return std::nullopt;
}

std::optional<Impact> CastRayAtBox(glm::vec3 origin, glm::vec3 direction, float length, const PlacedShape& box) {
    // A vector times the matrix of axes gives its coordinates in the box's own frame, where the
    // faces are at plus and minus halfCore.
    glm::vec3 from = (origin - box.center) * box.axes;
    glm::vec3 way = direction * box.axes;
    float enter = -std::numeric_limits<float>::max();
    float leave = std::numeric_limits<float>::max();
    int face = 0;
    for (int i = 0; i < 3; ++i) {
        if (std::abs(way[i]) < 1e-9f) {
            if (std::abs(from[i]) > box.halfCore[i]) return std::nullopt;
            continue;
        }
        float first = (-box.halfCore[i] - from[i]) / way[i];
        float last = (box.halfCore[i] - from[i]) / way[i];
        if (first > last) std::swap(first, last);
        if (first > enter) {
            enter = first;
            face = i;
        }
        leave = std::min(leave, last);
    }
    // A negative entry means that the ray starts inside the box or past it; both are misses.
    if (enter > leave || enter < 0 || enter > length) return std::nullopt;
    return Impact{enter, way[face] > 0 ? -box.axes[face] : box.axes[face]};
}

} // namespace

std::optional<Impact> Sweep(const PlacedShape& shape, glm::vec3 direction, float length, const PlacedShape& target) {
    // Two boxes apart get only a lower bound from FindSeparation, so they are solved axis by axis
    // instead of stepped.
    if (shape.core == Core::Box && target.core == Core::Box) return SweepBoxes(shape, direction, length, target);
    return SweepRounded(shape, direction, length, target);
}

std::optional<Impact> CastRay(glm::vec3 origin, glm::vec3 direction, float length, const PlacedShape& target) {
    if (target.core == Core::Box) return CastRayAtBox(origin, direction, length, target);
    PlacedShape point;
    point.center = origin;
    // SweepRounded would report an impact at 0 here, but a ray has to miss the shape it starts in.
    if (FindSeparation(point, target).distance <= 0) return std::nullopt;
    return SweepRounded(point, direction, length, target);
}

} // namespace engine
