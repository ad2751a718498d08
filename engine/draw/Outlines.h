#pragma once
#include "engine/draw/Rect.h"

#include <vector>

namespace engine {

// Corners of shapes, clockwise. Angles are degrees, clockwise; 0 points up. `steps` are the straight pieces of an arc.

std::vector<glm::vec2> ArcPoints(glm::vec2 center, float radius, float fromDegrees, float toDegrees, int steps);

std::vector<glm::vec2> RoundedPoints(const Rect& area, float radius, int stepsPerCorner);

/// The middle of a rectangle and the part of its edge that a clock's hand has passed.
std::vector<glm::vec2> SweepPoints(const Rect& area, float fromDegrees, float toDegrees);

/// From the middle outwards.
glm::vec2 DirectionAt(float degrees);

} // namespace engine
