#include "game/content/levels/LevelEditorSpawningArea.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/effects/Lines.h"
#include "game/content/levels/LevelDrawing.h"
#include "game/content/levels/RectBoundary.h"
#include "game/core/PolygonUtil.h"

#include <array>

namespace game {
namespace {

constexpr float samePlace = 1e-5f; // metres

/// The corners as x and z. A local outline moves with its area, but doesn't turn or grow with it.
std::vector<glm::vec2> CornersOf(const engine::LineRenderer& outline) {
    const glm::vec3 origin = outline.isLocal ? outline.GetTransform().Position() : glm::vec3(0);
    std::vector<glm::vec2> corners;
    for (const glm::vec3& point : outline.points) corners.emplace_back(origin.x + point.x, origin.z + point.z);
    return corners;
}

/// All cells that the rectangle touches, each once.
std::vector<glm::vec3> CellsIn(const RectBoundary& bounds, const LevelDrawing& grid) {
    std::vector<glm::vec3> cells;
    for (int i = 0; i <= static_cast<int>(std::ceil(bounds.GetWidth())); i++) {
        for (int j = 0; j <= static_cast<int>(std::ceil(bounds.GetHeight())); j++) {
            const glm::vec3 cell = grid.CellCenter({bounds.lowestLeft.x + i, 0, bounds.lowestLeft.y + j});
            auto isCell = [&](const glm::vec3& known) { return glm::distance(known, cell) < samePlace; };
            if (std::ranges::none_of(cells, isCell)) cells.push_back(cell);
        }
    }
    return cells;
}

} // namespace

engine::LineRenderer& LevelEditorSpawningArea::Outline() {
    auto* line = GetComponent<engine::LineRenderer>();
    return line ? *line : GetObject().AddComponent<engine::LineRenderer>();
}

void LevelEditorSpawningArea::ShowBound(bool isShown) {
    Outline().SetEnabled(isShown);
}

void LevelEditorSpawningArea::GeneratePoints() {
    Points.clear();
    const std::vector<glm::vec2> corners = CornersOf(Outline());
    if (corners.empty()) return;
    const RectBoundary bounds = RectBoundary::Around(corners);
    engine::Log::Debug("boundary: {} {}", bounds.GetWidth(), bounds.GetHeight());
    for (const glm::vec3& cell : CellsIn(bounds, *Tilemap)) {
        if (PolygonUtil::IsInside(corners, {cell.x, cell.z}, bounds.highestRight.x)) Points.push_back(cell);
    }
}

engine::Color LevelEditorSpawningArea::GetColorById(int id) {
    constexpr std::array<engine::Color, 3> colors{{{0, 0, 1, 1}, {1, 0, 0, 1}, {0, 1, 0, 1}}};
    constexpr float lighter = 0.3f;
    const int round = id / static_cast<int>(colors.size());
    engine::Color color = colors.at(id % colors.size());
    for (float* channel : {&color.r, &color.g, &color.b}) {
        *channel += lighter * static_cast<float>(round);
        if (*channel > 1) *channel -= 1;
    }
    return color;
}

} // namespace game
