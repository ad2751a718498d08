/*
 * Draws stripes as chains of pieces whose width and colour run from the stripe's start to its end.
 * A line takes each point's share from its number in the list, a trail from the age of the place.
 * `OnLateFrame` collects the trail's places, and `Draw` joins them from the newest to the oldest.
 */
#include "engine/effects/Lines.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float shortestStep = 0.05f; // metres between two remembered places

/// The part of a stripe between two shares of its length.
void DrawPiece(WorldCanvas& canvas, const Stripe& stripe, const glm::vec3& from, float fromShare, const glm::vec3& to,
               float toShare) {
    auto width = [&](float share) { return stripe.startWidth + (stripe.endWidth - stripe.startWidth) * share; };
    auto color = [&](float share) { return Mix(stripe.startColor, stripe.endColor, share); };
    canvas.Trail(from, width(fromShare), color(fromShare), to, width(toShare), color(toShare), stripe.glow);
}

} // namespace

float LineRenderer::Reach() const {
    const glm::vec3& place = GetTransform().Position();
    float reach = 1;
    // Local points are measured from the object's origin and scaled afterwards, by the x scale
    // alone; points of the world are measured from where the object stands.
    for (const glm::vec3& point : points) reach = std::max(reach, glm::length(isLocal ? point : point - place));
    return reach * (isLocal ? GetTransform().Scale().x : 1);
}

void LineRenderer::Draw(WorldCanvas& canvas, ViewPass pass) {
    auto at = [&](std::size_t i) { return isLocal ? GetTransform().ToWorld(points[i]) : points[i]; };
    // Fewer than two points give 0 or -1 here, but then the loop doesn't run and nothing is
    // divided.
    float steps = static_cast<float>(points.size()) - 1;
    for (std::size_t i = 1; i < points.size(); ++i) {
        DrawPiece(canvas, stripe, at(i - 1), static_cast<float>(i - 1) / steps, at(i), static_cast<float>(i) / steps);
    }
}

void TrailRenderer::OnLateFrame() {
    double now = Time::Now();
    std::erase_if(places, [&](const Place& place) { return now - place.time > time; });
    const glm::vec3& here = GetTransform().Position();
    // An object at rest adds nothing until its last place has expired; then the empty list lets in
    // a new one.
    if (isEmitting && (places.empty() || glm::length(places.back().position - here) > shortestStep)) {
        places.push_back({here, now});
    }
}

void TrailRenderer::Draw(WorldCanvas& canvas, ViewPass pass) {
    double now = Time::Now();
    auto age = [&](const Place& place) {
        return std::clamp(static_cast<float>(now - place.time) / std::max(time, 0.01f), 0.0f, 1.0f);
    };
    // The first piece starts at the object itself, because the newest remembered place may lie up
    // to `shortestStep` behind it.
    glm::vec3 newer = GetTransform().Position();
    float newerAge = 0;
    for (auto place = places.rbegin(); place != places.rend(); ++place) {
        DrawPiece(canvas, stripe, newer, newerAge, place->position, age(*place));
        newer = place->position;
        newerAge = age(*place);
    }
}

} // namespace engine
