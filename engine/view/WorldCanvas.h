#pragma once
#include "engine/draw/Canvas.h"
#include "engine/view/Projection.h"

#include <glm/mat4x4.hpp>
#include <span>

namespace engine {

/// Draws shapes of the world: takes metres and hands what a camera sees of them to a canvas.
class WorldCanvas {
public:
    WorldCanvas(Canvas& canvas, const Projection& projection, const Rect& area)
        : canvas(canvas), projection(projection), area(area) {}

    Canvas& Flat() { return canvas; }
    const Projection& GetProjection() const { return projection; }
    Projection::Spot At(const glm::vec3& point) const { return projection.At(point); }

    /// Whether anything within this distance of the point can be seen.
    bool Shows(const glm::vec3& point, float reach) const;

    /// Light that falls on everything: colours are multiplied with it.
    glm::vec3 light{1};
    Color Lit(const Color& color) const { return {color.r * light.r, color.g * light.g, color.b * light.b, color.a}; }
    Paint Lit(Paint paint) const {
        paint.top = Lit(paint.top);
        paint.bottom = Lit(paint.bottom);
        return paint;
    }

    void Fill(std::span<const glm::vec3> corners, const Paint& paint);
    void Fill(std::initializer_list<glm::vec3> corners, const Paint& paint) {
        Fill(std::span(corners.begin(), corners.size()), paint);
    }
    /// Hard edges, for neighbours that touch.
    void FillTile(const glm::vec3 (&corners)[4], const Color& color);
    /// `width` in canvas units.
    void Stroke(std::span<const glm::vec3> points, float width, const Color& color, bool closed = false);

    void Ball(const glm::vec3& center, float radius, const Paint& paint);
    void Glow(const glm::vec3& center, float radius, const Color& color);
    /// Two balls and what lies between them.
    void Limb(const glm::vec3& from, float fromRadius, const glm::vec3& to, float toRadius, const Paint& paint);
    void Trail(const glm::vec3& head, float headWidth, const Color& headColor, const glm::vec3& tail, float tailWidth,
               const Color& tailColor, float glow = 0);

    /// Circles on the ground.
    void Disc(const glm::vec3& center, float radius, const Paint& paint);
    void Ring(const glm::vec3& center, float radius, float width, const Color& color);

private:
    Canvas& canvas;
    Projection projection;
    Rect area;
};

} // namespace engine
