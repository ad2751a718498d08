#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/content/Table.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/levels/LevelSide.h"
#include "game/content/levels/MapBuiltData.h"
#include "game/content/levels/ObjectPropType.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class MaterialAsset;
class NavigationSurface;
} // namespace engine

namespace game {

class AGameMapHelper;
class ExitGate;
class LevelEditorObjectPoint;
class MapSkyBoxHandler;
struct LevelSpawningAreaConfig;

/// Builds the level of a floor from its template and takes it down again: ground, sky, walls, props, camera and the
/// surface that monsters walk on. The level stands at the origin and spans x from 0 to its width, z from 0 to its
/// height.
///
///     co_await map.LoadMapAsync(dungeon, floor, {}, {});
///     MapBuiltData built = co_await map.BuildLoadedMapAsync(theme);
///     co_await map.PreparePathFinder();
///
/// Await each step before the next. Props and the questions about walkable ground are in the source `.Props`.
class MapController : public engine::Component {
public:
    static constexpr std::string_view LEVEL_LIMITATION = "LevelLimitation"; // the tag of borders that nothing passes

    engine::Ref<AGameMapHelper> mapHelper;
    std::vector<std::string> unwalkablePropLayer;
    // These three may be left out.
    engine::Ref<engine::NavigationSurface> navMeshSurface;
    engine::Ref<engine::SceneObject> levelLimitation; // copied for each invincible wall
    engine::Ref<MapSkyBoxHandler> mapSkyBoxHandler;
    REFLECT(MapController, mapHelper, unwalkablePropLayer, navMeshSurface, levelLimitation, mapSkyBoxHandler)

    /// Empty outside a battle.
    static const engine::Ref<MapController>& Instance();

    // All empty after `ClearMap`.
    engine::Ref<LevelSceneData> CurrentLevelData;
    const LevelMapConfig* CurrentLevelMapConfig = nullptr;
    const DungeonFloorConfig* CurrentDungeonFloorConfig = nullptr;
    engine::Ref<game::ExitGate> ExitGate; // opens when the floor is cleared; a level may have none

    // Loading gives the template, or none when there is none. Missing rows throw `ContentError`.
    /// Chooses one of the floor's maps at random, unless `overrideMapId` names one.
    engine::Task<engine::Ref<LevelSceneData>>
    LoadMapAsync(int campaignId, int floorIndex, std::optional<int> overrideMapId, std::vector<int> ignoredMapIds);
    engine::Task<engine::Ref<LevelSceneData>> LoadMapAsync(const DungeonFloorConfig* floorConfig, int mapID);
    engine::Ref<LevelSceneData> LoadMap(int campaignId, int floorIndex, std::optional<int> overrideMapId,
                                        std::span<const int> ignoredMapIds);

    /// A prop that can't be placed is logged and left out.
    engine::Task<MapBuiltData> BuildLoadedMapAsync(int themeID);
    MapBuiltData BuildLoadedMap(int themeID);
    engine::Ref<LevelSceneData> BuildMapTemplate(LevelSceneData& levelTemplate, int themeID, bool canFlipX,
                                                 bool canFlipZ, bool dontBuildBarriers);
    void ApplyCameraSettings(int cameraID);

    /// Waits until the props have settled, then builds the navigation surface.
    engine::Task<> PreparePathFinder();
    void PreparePathFinder(const std::function<void()>& callback);
    void ClearMap();

    static RowList<LevelSpawningAreaConfig> GetLevelSpawningAreas(int spawningGroupId);

    bool IsPointBlockedByUnWalkableProp(const glm::vec3& point) const;
    /// The target, or a point in front of the obstacle that is in the way.
    glm::vec3 GetWalkablePointToward(const glm::vec3& targetPoint, const glm::vec3& sourcePosition,
                                     float characterRadius, float offset) const;

    /// Mirrors a position within a level of that size.
    static glm::vec3 CalculatePosition(glm::vec3 position, bool flipX, bool flipZ, float width, float height);

    void OnCreated() override;

private:
    /// How one level is built.
    struct Build {
        int themeID = 0;
        bool flipX = false, flipZ = false; // moves only the props' models
        bool hasWalls = true;
    };
    struct Wall {
        std::string modelKey;
        LevelSide side;
        int length;
        glm::vec3 position;
    };

    void SelectRows(const DungeonFloorConfig* floorConfig, int mapID);
    Build BuildOfCurrentMap(int themeID) const;
    void InstantiateLevel(const LevelSceneData* levelTemplate);
    void FitSkyBox(const glm::vec3& size, const glm::vec3& position);
    void FurnishLevel(const Build& build);
    std::array<Wall, 4> WallsOf(int themeID) const;
    void PutUpWall(const Wall& wall, const engine::Ref<engine::SceneObject>& model);
    void ApplyMaterials(const engine::Ref<engine::MaterialAsset>& ground,
                        const engine::Ref<engine::MaterialAsset>& sky);
    MapBuiltData BuiltData() const { return {CurrentLevelData, CurrentLevelMapConfig, CurrentDungeonFloorConfig}; }
    void OnGameFinished();

    engine::Task<> BuildMapDecorationsAsync(Build build);
    engine::Task<> BuildMapPropAsync(engine::Ref<LevelEditorObjectPoint> point, Build build);
    void BuildDecoration(const Build& build);
    engine::SceneObject& CreateObjectProp(const LevelEditorObjectPoint& point, const engine::SceneObject& model,
                                          const Build& build);
    void CreateSpecialLogicProp(LevelEditorObjectPoint& point, engine::SceneObject* prop);
    void CreateLevelLimitation(LevelEditorObjectPoint& point);

    engine::Ref<LevelSceneData> levelDataPrefab;
    engine::Ref<engine::SceneObject> currentMap; // walls, props and limits are its descendants, and go with it
};

} // namespace game
