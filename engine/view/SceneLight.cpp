/*
 * Works out the tint that directional lights give to a camera's layers, and paints other lights as
 * glows on the ground at height 0, a spot's where its beam meets it.
 */
#include "engine/view/SceneLight.h"

#include "engine/core/Scenes.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float sunShare = 0.4f; // of a colour that follows the sun; the rest keeps dark levels readable

} // namespace

glm::vec3 SceneLight::FallingOn(std::uint32_t seenLayers) {
    glm::vec3 sum(0);
    bool hasSun = false;
    ForEach<SceneLight>([&](const SceneLight& light) {
        if (light.kind != Kind::Directional || !(light.layers & seenLayers)) return;
        sum += glm::vec3(light.color.r, light.color.g, light.color.b) * light.intensity;
        hasSun = true;
    });
    // One white sun of intensity 1 gives 0.6 + 0.4 = 1, a black one 0.6; without a sun, colours
    // stay as they are.
    return hasSun ? glm::clamp(1 - sunShare + sum * sunShare, 0.4f, 1.15f) : glm::vec3(1);
}

void SceneLight::Draw(WorldCanvas& canvas, ViewPass pass) {
    const glm::vec3& place = GetTransform().Position();
    glm::vec3 middle(place.x, 0, place.z);
    float radius = range;
    if (kind == Kind::Spot) {
        glm::vec3 beam = GetTransform().Forward();
        if (beam.y > -0.1f) return; // lights no ground
        // Distance along the beam down to height 0: from 3 metres up, with beam.y at -0.5, it is
        // 6.
        float way = place.y / -beam.y;
        if (way > range) return;
        middle = place + beam * way;
        radius = way * std::tan(glm::radians(std::min(spotAngle, 170.0f)) / 2);
    }
    Color shown = color.Faded(std::clamp(intensity * 0.35f, 0.0f, 0.8f));
    canvas.Glow(middle, radius, shown);
    if (kind == Kind::Spot && spotAngle > 0) {
        canvas.Glow(middle, radius * innerSpotAngle / spotAngle, shown.Faded(0.6f));
    }
}

} // namespace engine
