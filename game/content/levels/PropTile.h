#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/assets/Reference.h"
#include "game/content/levels/ObjectPropType.h"

#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <optional>
#include <vector>

namespace game {

/// What else a rule tries when it doesn't fit as it is drawn.
enum class PropRuleTransform : std::int32_t { Fixed, Rotated, MirrorX, MirrorY };
REFLECT_ENUM(PropRuleTransform, Fixed, Rotated, MirrorX, MirrorY)

/// What a rule asks of a cell beside the tile.
enum class PropNeighborType : std::int32_t { DontCare, This, NotThis };
REFLECT_ENUM(PropNeighborType, DontCare, This, NotThis)

/// The eight cells around a tile, and whether tiles lie there:
///
///     0 1 2    ahead (z)
///     3   4
///     5 6 7
using PropNeighbors = std::array<bool, 8>;

/// One look of a tile, and beside which neighbours it is taken.
struct PropTileRule {
    PropRuleTransform tranformRule{};
    std::vector<engine::Ref<engine::SceneObject>> graphics; // one of them
    std::vector<PropNeighborType> neighbors;                // one for each cell around it; missing ones don't care
    REFLECT(PropTileRule, tranformRule, graphics, neighbors)

    /// How the model is turned when the rule fits.
    std::optional<glm::quat> Match(const PropNeighbors& neighborhood) const;
};

/// How one kind of tile looks in one theme. The first rule that fits counts.
class PropTile : public engine::DataAsset {
public:
    engine::Ref<engine::SceneObject> defaultPropTile; // where none fits
    std::vector<PropTileRule> propTileRules;
    REFLECT(PropTile, defaultPropTile, propTileRules)
};

} // namespace game
