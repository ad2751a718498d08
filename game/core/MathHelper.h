#pragma once
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <string_view>

namespace game {

/// Chance, directions and numbers as the battle, the arena and the guild screens count them. Angles are degrees about
/// the vertical axis, unless they say otherwise.
class MathHelper {
public:
    /// In percent.
    static bool Chance(float percent) { return engine::Random::Chance(percent / 100); }
    static int Random(int min, int end) { return engine::Random::Range(min, end); }
    static float Random(float min, float max) { return engine::Random::Range(min, max); }

    /// From -180 to 180; 0 when either has no length.
    static float CalculateAngleOf2Vector(const glm::vec3& from, const glm::vec3& to);
    static glm::vec2 ConvertAngleToVector(float angle);
    static glm::vec3 RotateVector(const glm::vec3& shootDirection, float currentRecoil) {
        return engine::Rotation::FromYaw(currentRecoil) * shootDirection;
    }

    /// Faces where a stick points: its x is right, its y ahead.
    static glm::quat ConvertDirectionToQuaternion(const glm::vec3& stick) {
        return engine::Rotation::Facing({stick.x, 0, stick.y});
    }
    /// The same for a direction in the world.
    static glm::quat ConvertDirectionToQuaternionOXZ(const glm::vec3& direction) {
        return engine::Rotation::Facing(direction);
    }
    /// Where a stick points, in radians.
    static float GetOxzAngleFromDirection(const glm::vec3& stick);

    /// Short from 100000 on: 250.0K, 1.2M, 3.0B.
    static std::string ConvertNumberToText(std::int64_t number);
    /// Reads "1,250.5" whatever the device's language. Throws `std::invalid_argument` for what is no number.
    static double ParseDouble(std::string_view text);
};

} // namespace game
