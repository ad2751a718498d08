#include "engine/effects/Orb.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

namespace engine {
namespace {

constexpr float glowShare = 3.4f; // of the radius
constexpr float coreShare = 0.55f;

} // namespace

void Orb::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Transform& place = GetTransform();
    float size = radius * place.Scale().x;
    const glm::vec3& center = place.Position();
    if (tail > 0) {
        canvas.Trail(center, size * 2, color.Faded(0.8f), center - place.Forward() * (tail * place.Scale().x),
                     size * 0.3f, color.Faded(0), 0.6f);
    }
    canvas.Glow(center, size * glowShare, color.Faded(0.95f));
    canvas.Ball(center, size, color);
    canvas.Ball(center, size * coreShare, core);
}

} // namespace engine
