#pragma once
#include "engine/models/Rig.h"

#include <cstdint>

namespace engine {

/// One flat area of a shape on the canvas: a circle, or a run of a tracer's points.
struct Facet {
    std::uint32_t first = 0;
    std::uint32_t count = 0;
    float radius = 0; // of a circle around its only point
    bool isConvex = true;
    bool isInked = true;            // belongs to the shape's silhouette
    std::optional<float> light;     // of a plane face: -1 in the shade, 1 in full light
    const Swatch* swatch = nullptr; // of a band
};

/// Works out what is seen of shapes. Their frames lead into view space: canvas units from the middle of the picture,
/// with y downwards and z away from the eye.
class Tracer {
public:
    std::vector<glm::vec2> points;
    std::vector<Facet> facets;

    /// Things at the depth `focus` keep their size; 0 is without perspective.
    void Begin(glm::vec2 center, float focus, float pixelsPerUnit);
    glm::vec2 Project(const glm::vec3& point) const { return center + glm::vec2(point) * Zoom(point); }
    float Zoom(const glm::vec3& point) const { return focus > 0 ? focus / std::max(point.z, 1.0f) : 1; }
    float DistanceTo(const glm::vec3& point) const { return focus > 0 ? glm::length(point) : point.z; }
    std::span<const glm::vec2> PointsOf(const Facet& facet) const { return {&points[facet.first], facet.count}; }

    /// These add facets, the farthest first.
    void Trace(const Rig::Shape& shape, const Frame& frame, bool isLarge);
    void TraceBand(const Rig::Shape& shape, const Frame& frame, const Rig::Band& band);
    /// `frame` is that of the ball that it lies on; `squint` from 0 to 1 closes it to a slit.
    void TracePatch(const Rig::Shape& patch, const Frame& frame, bool isLarge, float squint);
    /// The lit side of a shape that `Trace` has just been given, within the facet that it made first.
    void TraceLight(const Rig::Shape& shape, const Frame& frame, Facet silhouette);

private:
    /// The points of the unit circle, as many as a circle of this radius needs to look round.
    std::span<const glm::vec2> CircleFor(float radius) const;
    /// The direction to the eye within a frame.
    static glm::vec3 ToEye(const Frame& frame);
    void Close(std::size_t first, Facet facet = {});
    /// Makes a facet of the convex hull of `cloud`, and empties that.
    void CloseHull();

    void Ellipsoid(const Frame& frame, bool isLarge);
    void Cone(const Frame& frame, float taper);
    void Leaf(const Frame& frame);
    void Chain(const Rig::Shape& shape, const Frame& frame, bool isLarge, float shrink = 0);
    void Capsule(glm::vec2 from, float fromRadius, glm::vec2 to, float toRadius, const Swatch* swatch);
    void Prism(const Rig::Shape& shape, const Frame& frame, bool isLarge);

    std::vector<glm::vec2> cloud;
    glm::vec2 center{0};
    float focus = 0;
    float pixelsPerUnit = 1;
};

} // namespace engine
