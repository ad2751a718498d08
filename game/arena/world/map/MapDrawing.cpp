/*
 * Turns rows of letters into a grid of scene objects. OnCreated walks the cells and hands each
 * template of a letter to Place, which copies it, centres it and records which neighbours a ground
 * tile joins. The neighbours are looked up in the drawing, not among the copies, so cells that are
 * still to be placed count too.
 */
#include "game/arena/world/map/MapDrawing.h"

#include "engine/assets/Instantiate.h"
#include "engine/view/GroundTile.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace arena {

void MapDrawing::OnCreated() {
    for (int row = 0; row < std::ssize(rows); ++row) {
        for (int column = 0; column < std::ssize(rows[row]); ++column) {
            for (const auto& original : TemplatesAt(column, row)) Place(*original, column, row);
        }
    }
}

const MapDrawing::Templates& MapDrawing::TemplatesAt(int column, int row) const {
    static const Templates none;
    if (row < 0 || row >= std::ssize(rows) || column < 0 || column >= std::ssize(rows[row])) return none;
    const char letter = rows[row][column];
    if (letter == emptyCell) return none;
    const auto found = letters.find(std::string_view(&letter, 1));
    if (found == letters.end()) throw std::invalid_argument(fmt::format("The map has no letter '{}'", letter));
    return found->second;
}

void MapDrawing::Place(const engine::SceneObject& original, int column, int row) {
    engine::SceneObject& copy = engine::Instantiate(original, &GetObject());
    // Each row is centred by its own length. With two rows of three letters middle is (1, 0,
    // -0.5), so the first cell lands at (-1, 0, 0.5).
    const glm::vec3 middle = glm::vec3(rows[row].size() - 1, 0, 1 - std::ssize(rows)) / 2.0f;
    copy.GetTransform().SetLocalPosition(glm::vec3(column, 0, -row) - middle);

    auto* tile = copy.GetComponent<engine::GroundTile>();
    if (!tile) return;
    // A tile's joins hold indices into this list, so its order matters.
    constexpr glm::ivec2 neighbours[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}};
    for (int side = 0; side < std::ssize(neighbours); ++side) {
        const Templates& beside = TemplatesAt(column + neighbours[side].x, row + neighbours[side].y);
        if (std::count(beside.begin(), beside.end(), &original) > 0) tile->joins.push_back(side);
    }
}

} // namespace arena
