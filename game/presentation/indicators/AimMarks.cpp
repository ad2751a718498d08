#include "game/presentation/indicators/AimMarks.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "engine/ui/UiRect.h"
#include "game/core/GameHelper.h"
#include "game/presentation/indicators/IndicatorConfig.h"
#include "game/presentation/indicators/MarkSizes.h"

namespace game {
namespace {

constexpr float locationHeight = 0.01f; // metres above the ground

glm::vec3 AimOnGround(glm::vec2 stick) {
    return GameHelper::ModifyDirectByCurrentView({stick.x, 0, stick.y});
}

} // namespace

void MeshIndicator::SetRotation(float yaw) {
    if (indicatorTransform) indicatorTransform->GetTransform().SetRotation(engine::Rotation::FromYaw(yaw));
}

void TargetIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    SetDiscRadius(*meshRenderer, config.RangeRadius);
}

void SelfCircleAoeIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    SetDiscRadius(*meshRenderer, config.LocationAoeRadius);
}

void HeadingIndicator::Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) {
    SetRotation(GameHelper::Angle(AimOnGround(direction)));
    MeshIndicator::Visualize(ownerPosition, direction);
}

void SelfDirectionIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    SetArrowSize(*meshRenderer, aimArrowWidth, config.RangeRadius);
}

void SelfDirectionConeIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    SetDiscRadius(*meshRenderer, config.LocationAoeRadius);
    SetConeAngle(*meshRenderer, config.ConeAngle);
}

void SelfDirectRectIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    SetRectangleSize(*meshRenderer, config.RectAoeSize.x, config.RectAoeSize.z);
}

void CircleLocationIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    range = config.RangeRadius;
    SetDiscRadius(*rangeMeshRenderer, range);
    SetDiscRadius(*locationMeshRenderer, config.LocationAoeRadius);
}

void CircleLocationIndicator::Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) {
    glm::vec3 place = GetTransform().Position() + AimOnGround(direction) * glm::length(direction) * range;
    place.y = locationHeight;
    locationTransform->GetTransform().SetPosition(place);
    BaseSpellIndicator::Visualize(ownerPosition, direction);
}

void ConeLocationIndicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    CircleLocationIndicator::SetIndicatorConfig(config);
    SetConeAngle(*locationMeshRenderer, config.ConeAngle);
}

void ConeLocationIndicator::Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) {
    SetRotation(GameHelper::Angle(AimOnGround(direction)));
    CircleLocationIndicator::Visualize(ownerPosition, direction);
}

void ConeLocationIndicator::SetRotation(float yaw) {
    locationTransform->GetTransform().SetRotation(engine::Rotation::FromYaw(yaw));
}

void ArrowIndicatorHolder::SetRotation(float yaw) {
    GetTransform().SetLocalRotation(engine::Rotation::FromYaw(yaw));
}

void BuckSkill3Indicator::SetIndicatorConfig(const BaseIndicatorConfig& config) {
    const auto& fan = dynamic_cast<const BuckSkill3IndicatorConfig&>(config);
    for (int i = 0; i < fan.NumberOfKnives; ++i) {
        if (i == std::ssize(arrows)) arrows.emplace_back(&engine::Instantiate(*holderPrefab, indicatorTransform.Get()));
        SetArrowSize(*arrows[i]->meshRenderer, aimArrowWidth, fan.RangeRadius);
        arrows[i]->SetRotation((static_cast<float>(i) - static_cast<float>(fan.NumberOfKnives) / 2) *
                               fan.AngleBetweenKnife);
    }
}

void PlaneRangeIndicator::SetRadius(float radius) {
    SetDiscRadius(*meshRenderer, radius);
}

void PlaneRangeIndicator::SetPosition(const glm::vec3& position) {
    indicatorTransform->GetTransform().SetPosition(position);
}

void PlaneConeIndicator::SetRadius(float radius) {
    SetDiscRadius(*meshRenderer, radius);
}

void PlaneConeIndicator::SetAngleOfCone(float angle) {
    SetConeAngle(*meshRenderer, angle);
}

void PlaneSpellShotIndicator::SetSizeRect(float width, float height) {
    SetArrowSize(*meshRenderer, width, height);
}

void ConeSpellIndicator::SetRadius(float radius) {
    engine::Transform& cone = coneIndicator->GetTransform();
    cone.SetLocalScale({minRangeSizeUnit * radius, cone.LocalScale().y, minRangeSizeUnit * radius});
}

void ConeSpellIndicator::SetRotation(float yaw) {
    coneIndicator->GetTransform().SetRotation(engine::Rotation::FromYaw(yaw));
}

void ConeSpellIndicator::SetAngleOfCone(float angle) {
    coneIndicator->SetAngle(angle);
}

void RangeSpellIndicator::SetRadius(float radius) {
    imageRange->GetRect().SetSize(glm::vec2(minRangeSizeUnit * radius));
}

void RangeSpellIndicator::SetPosition(const glm::vec3& position) {
    imageRange->GetTransform().SetPosition(position);
}

void RangeSpellIndicator::SetRotation(float yaw) {
    imageRange->GetTransform().SetRotation(engine::Rotation::FromEuler({xRotation, yaw, 0}));
}

void SpellShotIndicator::SetSizeRect(float width, float height) {
    engine::UiRect& rect = imageShot->GetRect();
    rect.SetSize({width == sameWidth ? rect.Width() : minRangeSizeUnit * width, minRangeSizeUnit * height});
}

void SpellShotIndicator::SetRotation(float yaw) {
    imageShot->GetTransform().SetRotation(engine::Rotation::FromEuler({90, 0, -yaw}));
}

} // namespace game
