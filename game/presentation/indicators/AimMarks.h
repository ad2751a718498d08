#pragma once
#include "engine/assets/Reference.h"
#include "engine/ui/Image.h"
#include "engine/view/Renderer.h"
#include "game/presentation/indicators/BaseSpellIndicator.h"
#include "game/ui/widgets/Indicator.h"

#include <vector>

namespace game {

/// An aim mark of one shape, which lies on a holder that turns.
class MeshIndicator : public BaseSpellIndicator {
public:
    engine::Ref<engine::Renderer> meshRenderer;
    engine::Ref<engine::SceneObject> indicatorTransform; // the holder
    REFLECT(MeshIndicator, meshRenderer, indicatorTransform)

    void SetRotation(float yaw) override;
};

// Marks that a spell's row names in `SpellIndicatorPath`. They take their sizes from its configuration.

/// The range within which a target is found.
class TargetIndicator : public MeshIndicator {
public:
    REFLECT_DERIVED(TargetIndicator, MeshIndicator)
    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
};

/// An area around the hero.
class SelfCircleAoeIndicator : public MeshIndicator {
public:
    REFLECT_DERIVED(SelfCircleAoeIndicator, MeshIndicator)
    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
};

/// Points where the stick does.
class HeadingIndicator : public MeshIndicator {
public:
    REFLECT_DERIVED(HeadingIndicator, MeshIndicator)
    void Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) override;
};

/// An arrow as long as the range.
class SelfDirectionIndicator : public HeadingIndicator {
public:
    REFLECT_DERIVED(SelfDirectionIndicator, HeadingIndicator)
    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
};

class SelfDirectionConeIndicator : public HeadingIndicator {
public:
    REFLECT_DERIVED(SelfDirectionConeIndicator, HeadingIndicator)
    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
};

class SelfDirectRectIndicator : public HeadingIndicator {
public:
    REFLECT_DERIVED(SelfDirectRectIndicator, HeadingIndicator)
    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
};

/// The range, and within it an area whose distance grows with the square of the stick's deflection.
class CircleLocationIndicator : public BaseSpellIndicator {
public:
    engine::Ref<engine::Renderer> rangeMeshRenderer;
    engine::Ref<engine::Renderer> locationMeshRenderer;
    engine::Ref<engine::SceneObject> locationTransform;
    REFLECT(CircleLocationIndicator, rangeMeshRenderer, locationMeshRenderer, locationTransform)

    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
    void Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) override;

private:
    float range = 0;
};

class ConeLocationIndicator : public CircleLocationIndicator {
public:
    REFLECT_DERIVED(ConeLocationIndicator, CircleLocationIndicator)
    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;
    void Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) override;
    void SetRotation(float yaw) override;
};

/// One arrow of a fan.
class ArrowIndicatorHolder : public engine::Component {
public:
    engine::Ref<engine::Renderer> meshRenderer;
    REFLECT(ArrowIndicatorHolder, meshRenderer)

    /// Relative to the fan.
    void SetRotation(float yaw);
};

/// A fan of knives, spread as the spell launches them. Needs a `BuckSkill3IndicatorConfig`.
class BuckSkill3Indicator : public HeadingIndicator {
public:
    engine::Ref<ArrowIndicatorHolder> holderPrefab;
    REFLECT_DERIVED(BuckSkill3Indicator, HeadingIndicator, holderPrefab)

    void SetIndicatorConfig(const BaseIndicatorConfig& config) override;

private:
    std::vector<engine::Ref<ArrowIndicatorHolder>> arrows; // below the holder, so shown and hidden with the mark
};

// Marks that `SpellVisualizer` sizes and places through the setters.

class PlaneRangeIndicator : public MeshIndicator {
public:
    REFLECT_DERIVED(PlaneRangeIndicator, MeshIndicator)
    void SetRadius(float radius) override;
    void SetPosition(const glm::vec3& position) override;
};

class PlaneConeIndicator : public MeshIndicator {
public:
    REFLECT_DERIVED(PlaneConeIndicator, MeshIndicator)
    void SetRadius(float radius) override;
    void SetAngleOfCone(float angle) override;
};

class PlaneSpellShotIndicator : public MeshIndicator {
public:
    REFLECT_DERIVED(PlaneSpellShotIndicator, MeshIndicator)
    void SetSizeRect(float width, float height) override;
};

/// A cone shown by the fan widget.
class ConeSpellIndicator : public BaseSpellIndicator {
public:
    engine::Ref<Indicator> coneIndicator;
    float minRangeSizeUnit = 2; // the widget's scale for a metre of radius
    REFLECT(ConeSpellIndicator, coneIndicator, minRangeSizeUnit)

    void SetRotation(float yaw) override;
    void SetRadius(float radius) override;
    void SetAngleOfCone(float angle) override;
};

/// A range shown by an image.
class RangeSpellIndicator : public BaseSpellIndicator {
public:
    engine::Ref<engine::Image> imageRange;
    float minRangeSizeUnit = 200; // the image's size for a metre of radius
    float xRotation = 90;
    REFLECT(RangeSpellIndicator, imageRange, minRangeSizeUnit, xRotation)

    void SetRadius(float radius) override;
    void SetPosition(const glm::vec3& position) override;
    void SetRotation(float yaw) override;
};

/// A line of fire shown by an image.
class SpellShotIndicator : public BaseSpellIndicator {
public:
    static constexpr float sameWidth = -1;

    engine::Ref<engine::Image> imageShot;
    float minRangeSizeUnit = 100; // the image's size for a metre
    REFLECT(SpellShotIndicator, imageShot, minRangeSizeUnit)

    void SetSizeRect(float width, float height) override;
    void SetRotation(float yaw) override;
};

} // namespace game
