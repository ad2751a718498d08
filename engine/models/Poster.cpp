#include "engine/models/Poster.h"

#include "engine/models/FigurePicture.h"
#include "engine/models/Model.h"

#include <algorithm>
#include <glm/common.hpp>

namespace engine {

static void DrawPosterPolygon(Canvas& canvas, const std::vector<glm::vec2>& points, const Paint& paint) {
    if (points.size() < 3) return;
    const auto [top, bottom] = std::ranges::minmax(points, {}, [](glm::vec2 point) { return point.y; });
    canvas.FillPolygon(points, paint, {.top = top.y, .bottom = bottom.y});
}

static void DrawPosterSpecks(Canvas& canvas, const PosterLayer& layer) {
    for (int speck = 1; speck <= layer.count; ++speck) {
        // Squares of irrational steps scatter the specks without a visible pattern.
        const auto own = static_cast<float>(speck);
        const glm::vec2 share = glm::fract(glm::vec2(0.754878f, 0.056984f * own) * own);
        const Color color = layer.color.Faded(0.4f + 0.3f * static_cast<float>(speck % 3));
        canvas.FillCircle((share - 0.5f) * layer.size, 1.2f + 0.7f * static_cast<float>(speck % 4), color);
    }
}

static void DrawPosterShape(Canvas& canvas, const PosterLayer& layer) {
    const Paint paint{layer.color, layer.bottomColor.value_or(layer.color)};
    const glm::vec2 half = layer.size / 2.0f;
    switch (layer.shape) {
    case PosterShape::Group: return;
    case PosterShape::Box: return canvas.FillRect({-half.x, -half.y, layer.size.x, layer.size.y}, paint);
    case PosterShape::Disc: return canvas.FillEllipse({0, 0}, half, paint);
    case PosterShape::Haze: return canvas.Haze({0, 0}, half, 0.1f, layer.color);
    case PosterShape::Polygon: return DrawPosterPolygon(canvas, layer.points, paint);
    case PosterShape::Icon: return canvas.Icon({0, 0}, layer.icon, layer.size.y, layer.color);
    case PosterShape::Specks: return DrawPosterSpecks(canvas, layer);
    case PosterShape::Model:
        if (!layer.model) return;
        canvas.Haze({0, 0}, {half.x, half.x * 0.25f}, 0.5f, Rgb(0x0C1024, 110));
        return DrawModel(canvas, *layer.model, {-half.x, -layer.size.y, layer.size.x, layer.size.y}, {.stands = true});
    }
}

static void DrawPosterLayer(Canvas& canvas, const PosterLayer& layer) {
    auto drawCopy = [&](const glm::vec3& copy) {
        auto saved = canvas.Save();
        canvas.Move(layer.at + glm::vec2(copy));
        canvas.Scale({copy.z, std::abs(copy.z)});
        canvas.Turn(layer.turn);
        DrawPosterShape(canvas, layer);
        for (const PosterLayer& inner : layer.layers) DrawPosterLayer(canvas, inner);
    };
    if (layer.copies.empty()) drawCopy({0, 0, 1});
    for (const glm::vec3& copy : layer.copies) drawCopy(copy);
}

std::shared_ptr<Picture> Poster::Paint() const {
    return Draw([this](Canvas& canvas, const Rect&) {
        for (const PosterLayer& layer : layers) DrawPosterLayer(canvas, layer);
    });
}

} // namespace engine
