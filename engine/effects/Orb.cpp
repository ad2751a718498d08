/*
 * Paints a projectile from back to front: tail, glow, a dark rim if it is hostile, body and core.
 * Radius, tail and point grow with the object's x scale.
 */
#include "engine/effects/Orb.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

namespace engine {
namespace {

constexpr float glowShare = 3.4f; // of the radius
constexpr float rimShare = 1.25f;
constexpr float coreShare = 0.55f;

} // namespace

void Orb::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Transform& place = GetTransform();
    float size = radius * place.Scale().x;
    const glm::vec3& center = place.Position();
    glm::vec3 ahead = place.Forward() * place.Scale().x;
    Color shown = isHostile ? hostileColor : color;
    if (tail > 0) {
        canvas.Trail(center, size * 2.6f, shown.Faded(0.9f), center - ahead * tail, size * 0.4f, shown.Faded(0), 0.4f);
    }
    canvas.Glow(center, size * glowShare, shown.Faded(0.95f));

    auto drawLayer = [&](float fraction, const Color& layer) {
        if (point <= 0) return canvas.Ball(center, size * fraction, layer);
        // The tip moves with the layer too: at scale 1 and with `point` 0.4, the rim's tip lies
        // 0.5 ahead, the body's 0.4 and the core's 0.22, so a larger layer still shows around the
        // next.
        canvas.Limb(center, size * fraction, center + ahead * (point * fraction), size * fraction * 0.15f, layer);
    };
    if (isHostile) drawLayer(rimShare, Rgb(0x4A0A32));
    drawLayer(1, shown);
    drawLayer(coreShare, core);
}

} // namespace engine
