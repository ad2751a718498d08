#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

namespace engine {

/// Conversions between Euler angles, quaternions and directions. Angles are degrees, applied in the order z, x, y.
class Rotation {
public:
    static glm::quat FromEuler(const glm::vec3& degrees);
    /// Each angle from 0 up to 360.
    static glm::vec3 ToEuler(const glm::quat& rotation);

    static glm::quat FromYaw(float degrees);
    /// Direction on the ground as an angle: 0 is forward (z), 90 is right (x). From -180 to 180.
    static float YawOf(const glm::vec3& direction);
    static glm::vec3 DirectionOf(float yaw);
    /// Faces the direction on the ground, without looking up or down.
    static glm::quat Facing(const glm::vec3& direction) { return FromYaw(YawOf(direction)); }

    /// The look rotation that points z along the direction, with y up; the identity for a zero vector.
    static glm::quat Towards(const glm::vec3& direction);
    static glm::quat RotateTowards(const glm::quat& from, const glm::quat& to, float maxDegrees);
    /// Normalised linear blend along the shorter arc. The fraction is clamped to 0..1.
    static glm::quat Lerp(const glm::quat& from, const glm::quat& to, float fraction);
    /// Blend at constant angular speed along the shorter arc. The fraction is clamped to 0..1.
    static glm::quat Slerp(const glm::quat& from, const glm::quat& to, float fraction);

    /// The shortest signed turn from one angle to another, from -180 to 180.
    static float Difference(float from, float to);
    /// The unsigned angle between two vectors; 0 if either is zero.
    static float Between(const glm::vec3& a, const glm::vec3& b);
};

} // namespace engine
