#include "game/content/levels/PropTile.h"

#include "engine/core/Rotation.h"

#include <span>

namespace game {
namespace {

/// A way to lay a rule over the cells: which cell each of its conditions meets, and how the model turns with it.
struct Placing {
    std::array<int, 8> cells;
    float yaw = 0; // degrees
};

constexpr Placing asDrawn{{0, 1, 2, 3, 4, 5, 6, 7}, 0};
constexpr Placing rotated[]{
    asDrawn, {{5, 3, 0, 6, 1, 7, 4, 2}, -90}, {{7, 6, 5, 4, 3, 2, 1, 0}, -180}, {{2, 4, 7, 1, 6, 0, 3, 5}, -270}};
// A model can't be mirrored; half a turn comes closest.
constexpr Placing mirroredX[]{asDrawn, {{2, 1, 0, 4, 3, 7, 6, 5}, 180}};
constexpr Placing mirroredY[]{asDrawn, {{5, 6, 7, 3, 4, 0, 1, 2}, 180}};

std::span<const Placing> PlacingsOf(PropRuleTransform transform) {
    switch (transform) {
    case PropRuleTransform::Fixed: break;
    case PropRuleTransform::Rotated: return rotated;
    case PropRuleTransform::MirrorX: return mirroredX;
    case PropRuleTransform::MirrorY: return mirroredY;
    }
    return {&asDrawn, 1};
}

bool Holds(PropNeighborType condition, bool isTile) {
    if (condition == PropNeighborType::This) return isTile;
    if (condition == PropNeighborType::NotThis) return !isTile;
    return true;
}

bool Fits(const std::vector<PropNeighborType>& conditions, const Placing& placing, const PropNeighbors& neighborhood) {
    for (std::size_t i = 0; i < std::min(conditions.size(), placing.cells.size()); i++) {
        if (!Holds(conditions[i], neighborhood[placing.cells[i]])) return false;
    }
    return true;
}

} // namespace

std::optional<glm::quat> PropTileRule::Match(const PropNeighbors& neighborhood) const {
    for (const Placing& placing : PlacingsOf(tranformRule)) {
        if (Fits(neighbors, placing, neighborhood)) return engine::Rotation::FromYaw(placing.yaw);
    }
    return std::nullopt;
}

} // namespace game
