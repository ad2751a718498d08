#pragma once
#include "engine/models/Rig.h"

// The points of pieces, worked out once when a rig is built.

namespace engine {

/// The point of the unit sphere at [degrees to the right of the front, degrees up].
glm::vec3 SpherePoint(glm::vec2 degrees);

/// Turns y towards a direction by the shortest way.
glm::mat3 Aimed(const glm::vec3& direction);

/// The frame at a place of a piece's surface: y points outwards and z down the surface. The place is degrees around and
/// degrees up on balls, and degrees around and a share of the length on all other shapes.
Frame SurfaceFrame(const Piece& piece, glm::vec2 on);

/// The size of a piece, with the height that `to` gives it.
glm::vec3 SizeOf(const Piece& piece);
float TaperOf(const Piece& piece);

/// Of a capsule or chain. There is a link at both ends of every band.
std::vector<Rig::Link> LinksOf(const Piece& piece, bool isLarge);
/// Of a polygon or box, anticlockwise.
std::vector<glm::vec3> PolygonOf(const Piece& piece, bool isLarge);
/// Of a patch at the front of the unit sphere.
std::vector<glm::vec3> PatchOf(const Piece& piece, float scale, bool isLarge);
bool IsConvexPolygon(std::span<const glm::vec3> corners);

} // namespace engine
