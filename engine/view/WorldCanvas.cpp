#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <array>
#include <numbers>

namespace engine {
namespace {

constexpr std::size_t mostCorners = 96;

/// Corners on the canvas, kept on the stack: shapes of the world are small.
class Corners {
public:
    void Add(glm::vec2 corner) {
        if (count < places.size()) places[count++] = corner;
    }
    std::span<const glm::vec2> Get() const { return {places.data(), count}; }

private:
    std::array<glm::vec2, mostCorners> places;
    std::size_t count = 0;
};

/// As many corners as a circle of that size needs to look round.
int CornersOf(float radius) { return std::clamp(static_cast<int>(8 + radius * 0.22f), 12, 56); }

Corners CircleOnGround(const Projection& projection, const glm::vec3& center, float radius) {
    Corners corners;
    int count = CornersOf(projection.At(center).scale * radius);
    for (int i = 0; i < count; ++i) {
        float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / static_cast<float>(count);
        corners.Add(projection.At(center + glm::vec3(std::cos(angle), 0, std::sin(angle)) * radius).at);
    }
    return corners;
}

} // namespace

bool WorldCanvas::Shows(const glm::vec3& point, float reach) const {
    Projection::Spot spot = At(point);
    if (spot.scale <= 0) return spot.depth + reach > 0;
    float margin = reach * spot.scale;
    return spot.at.x + margin > area.x && spot.at.x - margin < area.Right() && spot.at.y + margin > area.y &&
           spot.at.y - margin < area.Bottom();
}

void WorldCanvas::Fill(std::span<const glm::vec3> corners, const Paint& paint) {
    Corners places;
    for (const glm::vec3& corner : corners) places.Add(At(corner).at);
    canvas.FillConvex(places.Get(), paint);
}

void WorldCanvas::FillTile(const glm::vec3 (&corners)[4], const Color& color) {
    canvas.FillTile({At(corners[0]).at, At(corners[1]).at, At(corners[2]).at, At(corners[3]).at}, color);
}

void WorldCanvas::Stroke(std::span<const glm::vec3> points, float width, const Color& color, bool closed) {
    Corners places;
    for (const glm::vec3& point : points) places.Add(At(point).at);
    canvas.Polyline(places.Get(), width, color, closed);
}

void WorldCanvas::Ball(const glm::vec3& center, float radius, const Paint& paint) {
    Projection::Spot spot = At(center);
    canvas.FillCircle(spot.at, radius * spot.scale, paint);
}

void WorldCanvas::Glow(const glm::vec3& center, float radius, const Color& color) {
    Projection::Spot spot = At(center);
    canvas.Glow(spot.at, radius * spot.scale, color);
}

void WorldCanvas::Bar(const glm::vec3& from, const glm::vec3& to, float width, const Color& color) {
    Projection::Spot start = At(from);
    Projection::Spot end = At(to);
    float shown = width * start.scale;
    canvas.Line(start.at, end.at, shown, color);
    canvas.FillCircle(start.at, shown / 2, color);
    canvas.FillCircle(end.at, shown / 2, color);
}

void WorldCanvas::Trail(const glm::vec3& head, float headWidth, const Color& headColor, const glm::vec3& tail,
                        float tailWidth, const Color& tailColor, float glow) {
    Projection::Spot start = At(head);
    Projection::Spot end = At(tail);
    canvas.Trail({start.at, headWidth * start.scale, headColor}, {end.at, tailWidth * end.scale, tailColor}, glow);
}

void WorldCanvas::Disc(const glm::vec3& center, float radius, const Paint& paint) {
    canvas.FillConvex(CircleOnGround(projection, center, radius).Get(), paint);
}

void WorldCanvas::Ring(const glm::vec3& center, float radius, float width, const Color& color) {
    canvas.Polyline(CircleOnGround(projection, center, radius).Get(), width, color, true);
}

} // namespace engine
