#pragma once
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

namespace engine {

/// Light of a scene. The sun tints everything; spots and lamps brighten the ground below them.
class SceneLight : public Renderer {
public:
    enum class Kind { Spot, Directional, Point, Area, Disc };

    Kind kind = Kind::Directional;
    Color color;
    float intensity = 1;
    float range = 10;           // metres
    float spotAngle = 30;       // degrees, of the whole cone
    float innerSpotAngle = 20;  // of its bright part
    std::uint32_t layers = ~0u; // bits of the object layers that it falls on
    REFLECT(SceneLight, kind, color, intensity, range, spotAngle, innerSpotAngle, layers)

    /// Settings that content can give a light and that our renderer keeps without showing them.
    struct Quality {
        int renderMode = 0;
        float indirectMultiplier = 1;
        int shadowType = 0;
        int shadowResolution = -1; // -1 leaves it to the device
        float shadowStrength = 1;
        float shadowNearPlane = 0.2f;
    };
    Quality quality;

    /// What all suns together do to the colours that a camera of these layers sees; white without any.
    static glm::vec3 FallingOn(std::uint32_t seenLayers);

    std::uint32_t Passes() const override { return kind == Kind::Directional ? 0 : In(ViewPass::Marks); }
    float Reach() const override { return range * 2; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};
REFLECT_ENUM(SceneLight::Kind, Spot, Directional, Point, Area, Disc)

} // namespace engine
