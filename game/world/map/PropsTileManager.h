#pragma once
#include "engine/view/Material.h"
#include "game/content/levels/PropTile.h"
#include "game/core/Singleton.h"

#include <glm/vec3.hpp>
#include <map>
#include <utility>
#include <vector>

namespace game {

/// The looks of one kind of tile in all themes.
struct PropsTileData {
    struct Theme {
        int themeID = 0;
        engine::Ref<PropTile> propTile;
        engine::Ref<engine::MaterialAsset> material; // if any, it is given to the tiles: themes can share their shapes
        REFLECT(Theme, themeID, propTile, material)
    };
    ObjectPropType propType{};
    std::vector<Theme> propTiles; // the first also serves the themes that are not listed
    REFLECT(PropsTileData, propType, propTiles)

    const Theme* GetPropTileByThemeID(int theme) const;
};

/// Lays the holes, roads, fences and pools of a level. What each of them looks like depends on the tiles beside it, so
/// all are added before the first is shown.
///
///     tiles.InitializeManager(floor.ThemeID);
///     tiles.AddLevelProps({3, 0, 5}, ObjectPropType::Hole);
///     tiles.PopulatePropsData();
class PropsTileManager : public helper::Singleton<PropsTileManager> {
public:
    struct Tile {
        glm::vec3 position;
        ObjectPropType type;
        engine::Ref<engine::SceneObject> model;
    };
    using Cell = std::pair<int, int>; // x and z

    std::vector<PropsTileData> propTileDatas; // kinds without a look are not shown
    engine::Ref<engine::SceneObject> defaultPropForAllType;
    REFLECT(PropsTileManager, propTileDatas, defaultPropForAllType)

    void InitializeManager(int theme) { themeID = theme; }
    void AddLevelProps(const glm::vec3& position, ObjectPropType type);
    void PopulatePropsData();
    void ClearAllProps();

    /// The tile that was added last in that cell, or none.
    const Tile* GetPropTileAtPosition(Cell cell) const;
    /// The model of such a tile where no rule fits; `defaultPropForAllType` for a kind without a look.
    const engine::Ref<engine::SceneObject>& DefaultProps(ObjectPropType type) const;
    /// None for a kind without a look.
    const std::vector<PropTileRule>* GetObjectPropTypeRules(ObjectPropType type) const;

private:
    static Cell CellOf(const glm::vec3& position);
    const PropsTileData::Theme* LookOf(ObjectPropType type) const;
    PropNeighbors NeighborsOf(Cell cell) const;
    engine::SceneObject& Lay(const Tile& tile) const;

    int themeID = 0;
    std::vector<Tile> tiles;
    std::map<Cell, std::size_t> places; // in `tiles`
};

} // namespace game
