#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

namespace engine {

/// The only place that converts angles. Degrees; turning by z comes first, then x, then y.
class Rotation {
public:
    static glm::quat FromEuler(const glm::vec3& degrees);
    /// Each angle from 0 up to 360.
    static glm::vec3 ToEuler(const glm::quat& rotation);

    static glm::quat FromYaw(float degrees);
    /// Direction on the ground as an angle: 0 is forward (z), 90 is right (x). From -180 to 180.
    static float YawOf(const glm::vec3& direction);
    static glm::vec3 DirectionOf(float yaw);

    /// Turns z towards the direction, with y up; no turn for a direction without length.
    static glm::quat Towards(const glm::vec3& direction);
    static glm::quat RotateTowards(const glm::quat& from, const glm::quat& to, float maxDegrees);

    /// Shortest way from one angle to another, from -180 to 180.
    static float Difference(float from, float to);
    static float Between(const glm::vec3& a, const glm::vec3& b);
};

} // namespace engine
