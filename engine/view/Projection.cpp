/*
 * Turns a place on the canvas back into a point of the world, and tells how things stand at the
 * camera's pitch.
 */
#include "engine/view/Projection.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float mostTilt = 25; // degrees; from higher up only hats could be seen
constexpr float mostLean = 60;

} // namespace

glm::vec3 Projection::OnGround(glm::vec2 place, float height) const {
    glm::vec2 offset = (place - center) / focus;
    glm::vec3 sideways = right * offset.x - up * offset.y;
    glm::vec3 start = isFlat ? eye + sideways : eye;
    glm::vec3 ray = isFlat ? forward : forward + sideways;
    // A level ray has no single meeting point with the height, so its start is returned.
    if (std::abs(ray.y) < 1e-5f) return start;
    return start + ray * ((height - start.y) / ray.y);
}

float Projection::Pitch() const {
    return glm::degrees(std::asin(std::clamp(-forward.y, -1.0f, 1.0f)));
}

glm::vec3 Projection::Standing() const {
    // Upright up to a pitch of 25 degrees; at 60 things lean back by 35.
    float lean = glm::radians(std::clamp(Pitch() - mostTilt, 0.0f, mostLean));
    glm::vec3 away(forward.x, 0, forward.z);
    float length = glm::length(away);
    // Looking straight down, up tells which way is away.
    away = length > 1e-4f ? away / length : glm::vec3(up.x, 0, up.z);
    return glm::vec3(0, std::cos(lean), 0) + away * std::sin(lean);
}

} // namespace engine
