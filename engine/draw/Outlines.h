#pragma once
#include "engine/draw/Rect.h"

#include <array>
#include <span>

namespace engine {

/// The corners of one shape. They lie on the stack, because a frame draws thousands; what is too many is left out.
class Corners {
public:
    void Add(glm::vec2 corner) {
        if (count < places.size()) places[count++] = corner;
    }
    std::size_t Count() const { return count; }
    glm::vec2 operator[](std::size_t index) const { return places[index]; }
    operator std::span<const glm::vec2>() const { return {places.data(), count}; }

private:
    std::array<glm::vec2, 128> places;
    std::size_t count = 0;
};

// Corners of shapes, clockwise. Angles are degrees, clockwise; 0 points up. `steps` are the straight pieces of an arc.

Corners ArcPoints(glm::vec2 center, float radius, float fromDegrees, float toDegrees, int steps);
/// The same with the middle before it: a piece of cake.
Corners SectorPoints(glm::vec2 center, float radius, float fromDegrees, float toDegrees, int steps);

Corners RoundedPoints(const Rect& area, float radius, int stepsPerCorner);

/// The middle of a rectangle and the part of its edge that a clock's hand has passed.
Corners SweepPoints(const Rect& area, float fromDegrees, float toDegrees);

/// Positive when `b` points clockwise of `a`.
inline float Cross(glm::vec2 a, glm::vec2 b) {
    return a.x * b.y - a.y * b.x;
}

/// From the middle outwards.
glm::vec2 DirectionAt(float degrees);

} // namespace engine
