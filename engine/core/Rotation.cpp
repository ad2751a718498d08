/*
 * Converts between angles in degrees, quaternions and directions, and blends rotations. Yaw is
 * measured from z towards x, and a positive pitch looks down, which is why y is negated wherever a
 * pitch is computed. Cosines and sines are clamped before acos and asin, because rounding can push
 * them just past 1 and the result would be NaN.
 */
#include "engine/core/Rotation.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float degreesPerRadian = 180 / std::numbers::pi_v<float>;

glm::quat AroundAxis(float degrees, const glm::vec3& axis) {
    return glm::angleAxis(degrees / degreesPerRadian, axis);
}

// fmod keeps the sign of its input, so -450 becomes -90 and then 270.
float FullCircle(float degrees) {
    float turned = std::fmod(degrees, 360.0f);
    return turned < 0 ? turned + 360 : turned;
}

} // namespace

glm::quat Rotation::FromEuler(const glm::vec3& degrees) {
    // Most turns are around one axis only, and each further one costs a sine and a cosine.
    glm::quat turn = degrees.y == 0 ? glm::identity<glm::quat>() : FromYaw(degrees.y);
    // The right factor of a quaternion product acts first, so multiplying in the order y, x, z
    // turns a vector around z first.
    if (degrees.x != 0) turn *= AroundAxis(degrees.x, {1, 0, 0});
    if (degrees.z != 0) turn *= AroundAxis(degrees.z, {0, 0, 1});
    return turn;
}

glm::vec3 Rotation::ToEuler(const glm::quat& rotation) {
    glm::vec3 forward = rotation * glm::vec3(0, 0, 1);
    glm::vec3 right = rotation * glm::vec3(1, 0, 0);
    glm::vec3 up = rotation * glm::vec3(0, 1, 0);
    float x = std::asin(std::clamp(-forward.y, -1.0f, 1.0f)) * degreesPerRadian;
    constexpr float lookingStraightUpOrDown = 0.99999f;
    if (std::abs(forward.y) > lookingStraightUpOrDown) {
        // y and z turn around the same axis here: all of it counts as y.
        return {FullCircle(x), FullCircle(std::atan2(-right.z, right.x) * degreesPerRadian), 0};
    }
    // Both right.y and up.y carry the cosine of x as a factor. It is positive here, so it cancels
    // out in atan2 and leaves z.
    return {FullCircle(x), FullCircle(YawOf(forward)), FullCircle(std::atan2(right.y, up.y) * degreesPerRadian)};
}

glm::quat Rotation::FromYaw(float degrees) {
    return AroundAxis(degrees, {0, 1, 0});
}

float Rotation::YawOf(const glm::vec3& direction) {
    return std::atan2(direction.x, direction.z) * degreesPerRadian;
}

glm::vec3 Rotation::DirectionOf(float yaw) {
    return {std::sin(yaw / degreesPerRadian), 0, std::cos(yaw / degreesPerRadian)};
}

glm::quat Rotation::Towards(const glm::vec3& direction) {
    float length = glm::length(direction);
    if (length < 1e-6f) return {1, 0, 0, 0};
    float pitch = std::asin(std::clamp(-direction.y / length, -1.0f, 1.0f)) * degreesPerRadian;
    return FromEuler({pitch, YawOf(direction), 0});
}

glm::quat Rotation::RotateTowards(const glm::quat& from, const glm::quat& to, float maxDegrees) {
    float cosine = std::min(std::abs(glm::dot(from, to)), 1.0f);
    // The dot product gives the cosine of half the angle, hence the 2. Its sign is dropped because
    // q and -q are the same rotation.
    float angle = 2 * std::acos(cosine) * degreesPerRadian;
    if (angle <= maxDegrees) return to;
    // With 90 degrees to go and at most 30 allowed, the fraction is 1/3.
    return glm::slerp(from, to, maxDegrees / angle);
}

glm::quat Rotation::Lerp(const glm::quat& from, const glm::quat& to, float fraction) {
    float t = std::clamp(fraction, 0.0f, 1.0f);
    return glm::normalize(from * (1 - t) + (glm::dot(from, to) < 0 ? -to : to) * t);
}

glm::quat Rotation::Slerp(const glm::quat& from, const glm::quat& to, float fraction) {
    return glm::normalize(glm::slerp(from, to, std::clamp(fraction, 0.0f, 1.0f)));
}

float Rotation::Difference(float from, float to) {
    // From 350 to 10 the raw -340 becomes 20; from 10 to 350, 340 becomes -20.
    float difference = FullCircle(to - from);
    return difference > 180 ? difference - 360 : difference;
}

float Rotation::Between(const glm::vec3& a, const glm::vec3& b) {
    float lengths = glm::length(a) * glm::length(b);
    if (lengths < 1e-12f) return 0;
    return std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)) * degreesPerRadian;
}

} // namespace engine
