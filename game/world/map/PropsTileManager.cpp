#include "game/world/map/PropsTileManager.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/world/PoolServices.h"

namespace game {
namespace {

constexpr std::pair<int, int> offsets[]{{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}};

} // namespace

const PropTile* PropsTileData::GetPropTileByThemeID(int theme) const {
    auto found = std::ranges::find(propTiles, theme, &Theme::themeID);
    if (found == propTiles.end()) found = propTiles.begin();
    return found == propTiles.end() ? nullptr : found->propTile.Get();
}

void PropsTileManager::AddLevelProps(const glm::vec3& position, ObjectPropType type) {
    tiles.push_back({position, type, {}});
    taken.insert(CellOf(position));
}

void PropsTileManager::PopulatePropsData() {
    for (Tile& tile : tiles) {
        try {
            Show(tile);
        } catch (const std::exception& error) {
            engine::Log::Error("a tile of the level is missing: {}", error.what());
        }
    }
}

void PropsTileManager::ClearAllProps() {
    for (Tile& tile : tiles) {
        if (tile.model) PoolServices::DeSpawn(PoolName::PropsPool, *tile.model);
    }
    tiles.clear();
    taken.clear();
}

PropsTileManager::Cell PropsTileManager::CellOf(const glm::vec3& position) {
    return {static_cast<int>(std::floor(position.x)), static_cast<int>(std::floor(position.z))};
}

const PropTile* PropsTileManager::LookOf(ObjectPropType type) const {
    auto found = std::ranges::find(propTileDatas, type, &PropsTileData::propType);
    return found == propTileDatas.end() ? nullptr : found->GetPropTileByThemeID(themeID);
}

PropNeighbors PropsTileManager::NeighborsOf(Cell cell) const {
    PropNeighbors neighbors{};
    for (std::size_t i = 0; i < neighbors.size(); i++) {
        neighbors[i] = taken.contains({cell.first + offsets[i].first, cell.second + offsets[i].second});
    }
    return neighbors;
}

void PropsTileManager::Show(Tile& tile) {
    const PropTile* look = LookOf(tile.type);
    if (!look) return;
    Cell cell = CellOf(tile.position);
    PropNeighbors neighbors = NeighborsOf(cell);
    for (const PropTileRule& rule : look->propTileRules) {
        std::optional<glm::quat> rotation = rule.Match(neighbors);
        if (!rotation) continue;
        const auto& model = engine::Random::Pick(rule.graphics);
        tile.model =
            &PoolServices::Spawn(PoolName::PropsPool, *model, {.position = tile.position, .rotation = *rotation});
        return;
    }
    engine::Log::Error("Can't found rule for props at ({}, {}, {})", cell.first,
                       static_cast<int>(std::floor(tile.position.y)), cell.second);
    tile.model = &PoolServices::Spawn(PoolName::PropsPool, *look->defaultPropTile, {.position = tile.position});
}

} // namespace game
