#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <utility>

namespace game {

/// The sizes that a spell gives its aim mark. A mark that needs more has a derived record.
struct BaseIndicatorConfig {
    BaseIndicatorConfig(std::string name, float rangeRadius, float coneAngle, float locationAoeRadius,
                        const glm::vec3& rectAoeSize)
        : IndicatorConfigName(std::move(name)), RangeRadius(rangeRadius), ConeAngle(coneAngle),
          LocationAoeRadius(locationAoeRadius), RectAoeSize(rectAoeSize) {}
    virtual ~BaseIndicatorConfig() = default;

    std::string IndicatorConfigName; // the key of the mark's template
    float RangeRadius;
    float ConeAngle; // degrees
    float LocationAoeRadius;
    glm::vec3 RectAoeSize;
};

/// The sizes of a fan of knives.
struct BuckSkill3IndicatorConfig : BaseIndicatorConfig {
    BuckSkill3IndicatorConfig(std::string name, float rangeRadius, float coneAngle, float locationAoeRadius,
                              glm::vec2 rectAoeSize, int numberOfKnives, float angleBetweenKnife)
        : BaseIndicatorConfig(std::move(name), rangeRadius, coneAngle, locationAoeRadius, {rectAoeSize, 0}),
          NumberOfKnives(numberOfKnives), AngleBetweenKnife(angleBetweenKnife) {}

    int NumberOfKnives;
    float AngleBetweenKnife; // degrees
};

} // namespace game
