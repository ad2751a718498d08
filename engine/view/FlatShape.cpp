#include "engine/view/FlatShape.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr Color danger = Rgb(0xFF3B52);
constexpr float restingAlpha = 70.0f / 255;
constexpr float filledAlpha = 105.0f / 255;
constexpr int roundCorners = 40;

/// The outline of a mark that has grown to a share of its size.
class Outline {
public:
    Outline(const FlatShape& mark, float angle, float grown) {
        float near = mark.startsAtObject ? 0.0f : -0.5f;
        switch (mark.shape) {
        case FlatShape::Shape::Disc:
        case FlatShape::Shape::Ring: AddArc(0, 360, grown / 2, roundCorners - 1); break;
        case FlatShape::Shape::Sector:
            Add({0, 0});
            AddArc(-angle / 2, angle / 2, grown / 2, std::clamp(static_cast<int>(angle / 8), 4, roundCorners));
            break;
        case FlatShape::Shape::Rectangle:
            for (glm::vec2 corner : {glm::vec2(-0.5f, 0), {-0.5f, grown}, {0.5f, grown}, {0.5f, 0}}) {
                Add(corner + glm::vec2(0, near));
            }
            break;
        case FlatShape::Shape::Arrow:
            for (glm::vec2 corner :
                 {glm::vec2(-0.3f, 0), {-0.3f, grown * 0.86f}, {0, grown}, {0.3f, grown * 0.86f}, {0.3f, 0}}) {
                Add(corner + glm::vec2(0, near));
            }
            break;
        }
    }
    std::span<const glm::vec3> On(const Transform& place) {
        for (std::size_t i = 0; i < count; ++i) corners[i] = place.ToWorld(corners[i]);
        return {corners.data(), count};
    }

private:
    void Add(glm::vec2 corner) { corners[count++] = glm::vec3(corner, 0); }
    void AddArc(float from, float to, float radius, int steps) {
        for (int i = 0; i <= steps; ++i) {
            float angle = glm::radians(from + (to - from) * static_cast<float>(i) / static_cast<float>(steps));
            Add(glm::vec2(std::sin(angle), std::cos(angle)) * radius);
        }
    }
    std::array<glm::vec3, roundCorners + 2> corners;
    std::size_t count = 0;
};

} // namespace

float FlatShape::Reach() const {
    const glm::vec3& size = GetTransform().Scale();
    return std::max({std::abs(size.x), std::abs(size.y), std::abs(size.z)});
}

void FlatShape::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Material& material = GetMaterial();
    Color color = material.ColorOf("_Color", danger);
    color.a *= material.Number("_Opacity", 1);
    float angle = material.Number("_Angle", 60);
    float filled = std::clamp(material.Number("_Duration"), 0.0f, 1.0f);

    Outline whole(*this, angle, 1);
    auto corners = whole.On(GetTransform());
    if (shape != Shape::Ring) canvas.Fill(corners, color.Faded(restingAlpha));
    if (filled > 0) canvas.Fill(Outline(*this, angle, filled).On(GetTransform()), color.Faded(filledAlpha));
    if (rim > 0) canvas.Stroke(corners, rim, Mix(color, Rgb(0xFFFFFF), 0.4f).Faded(0.92f), true);
}

} // namespace engine
