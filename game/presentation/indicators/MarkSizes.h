#pragma once

namespace engine {
class Renderer;
}

namespace game {

// Sizes of the shapes that telegraphs and aim marks share, in metres and degrees.

inline constexpr float aimArrowWidth = 0.5f;

void SetDiscRadius(engine::Renderer& disc, float radius);
void SetConeAngle(engine::Renderer& cone, float angle);
void SetRectangleSize(engine::Renderer& rectangle, float width, float length);
/// Also tiles the arrow's pattern, so that it is not stretched.
void SetArrowSize(engine::Renderer& arrow, float width, float length);

} // namespace game
