/*
 * Collects the tiles of a level first and shows them afterwards, because the shape of each depends
 * on the tiles around it. Adding a tile records it in a list and in a map from cell to list index;
 * populating then matches the eight neighbours of each against the rules of its kind and spawns
 * the chosen model from the pool. The theme is read only at that point, so it must be set by then.
 * Clearing hands the models back and has to come before the next level, since earlier tiles would
 * otherwise be laid again.
 */
#include "game/world/map/PropsTileManager.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/view/Renderer.h"
#include "game/world/PoolServices.h"

namespace game {
namespace {

// Row by row from high z to low, without the centre. The position in this list is the index in
// `PropNeighbors`, so the rules depend on this order.
constexpr std::pair<int, int> offsets[]{{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}};

} // namespace

const PropsTileData::Theme* PropsTileData::GetPropTileByThemeID(int theme) const {
    auto found = std::ranges::find(propTiles, theme, &Theme::themeID);
    if (found == propTiles.end()) found = propTiles.begin();
    return found == propTiles.end() ? nullptr : &*found;
}

void PropsTileManager::AddLevelProps(const glm::vec3& position, ObjectPropType type) {
    tiles.push_back({position, type, {}});
    // A second tile in the same cell takes over the lookup, yet both stay in the list and are
    // laid. An index stays valid when the vector grows, where a pointer would not.
    places[CellOf(position)] = tiles.size() - 1;
}

void PropsTileManager::PopulatePropsData() {
    for (Tile& tile : tiles) {
        const PropsTileData::Theme* look = LookOf(tile.type);
        // `Lay` dereferences the rules of the kind unchecked, so kinds without a look must stop
        // here. They still count as neighbours.
        if (!look) continue;
        try {
            // If this throws, the model stays empty, clearing passes over it and the other tiles
            // are still laid.
            tile.model = &Lay(tile);
            auto* renderer = tile.model->GetComponent<engine::Renderer>();
            if (renderer && look->material) renderer->SetSharedMaterial(look->material);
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
    places.clear();
}

const PropsTileManager::Tile* PropsTileManager::GetPropTileAtPosition(Cell cell) const {
    auto place = places.find(cell);
    return place == places.end() ? nullptr : &tiles[place->second];
}

const engine::Ref<engine::SceneObject>& PropsTileManager::DefaultProps(ObjectPropType type) const {
    const PropsTileData::Theme* look = LookOf(type);
    return look ? look->propTile->defaultPropTile : defaultPropForAllType;
}

const std::vector<PropTileRule>* PropsTileManager::GetObjectPropTypeRules(ObjectPropType type) const {
    const PropsTileData::Theme* look = LookOf(type);
    return look ? &look->propTile->propTileRules : nullptr;
}

PropsTileManager::Cell PropsTileManager::CellOf(const glm::vec3& position) {
    // Rounds down, not towards zero: -0.5 belongs to cell -1, while a plain cast would put it in
    // cell 0 together with 0.5.
    return {static_cast<int>(std::floor(position.x)), static_cast<int>(std::floor(position.z))};
}

const PropsTileData::Theme* PropsTileManager::LookOf(ObjectPropType type) const {
    auto found = std::ranges::find(propTileDatas, type, &PropsTileData::propType);
    const auto* look = found == propTileDatas.end() ? nullptr : found->GetPropTileByThemeID(themeID);
    return look && look->propTile ? look : nullptr;
}

PropNeighbors PropsTileManager::NeighborsOf(Cell cell) const {
    PropNeighbors neighbors{};
    for (std::size_t i = 0; i < neighbors.size(); i++) {
        // For cell (3, 5) the first neighbour is (2, 6) and the last (4, 4); an empty cell gives
        // null.
        neighbors[i] = GetPropTileAtPosition({cell.first + offsets[i].first, cell.second + offsets[i].second});
    }
    return neighbors;
}

engine::SceneObject& PropsTileManager::Lay(const Tile& tile) const {
    Cell cell = CellOf(tile.position);
    PropNeighbors neighbors = NeighborsOf(cell);
    // The first rule that matches wins, so their order in the data matters.
    for (const PropTileRule& rule : *GetObjectPropTypeRules(tile.type)) {
        std::optional<glm::quat> rotation = rule.Match(neighbors);
        if (!rotation) continue;
        const auto& model = engine::Random::Pick(rule.graphics);
        return PoolServices::Spawn(PoolName::PropsPool, *model, {.position = tile.position, .rotation = *rotation});
    }
    engine::Log::Error("Can't found rule for props at ({}, {}, {})", cell.first,
                       static_cast<int>(std::floor(tile.position.y)), cell.second);
    return PoolServices::Spawn(PoolName::PropsPool, *DefaultProps(tile.type), {.position = tile.position});
}

} // namespace game
