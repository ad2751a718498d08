/*
 * Checks that a floor's theme has the models that its maps need. Each map's layout is loaded and
 * instantiated, the names of its props and walls are collected in a set, and each name is then
 * required as an asset.
 */
#include "game/content/rows/DungeonFloorConfig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/levels/LevelSide.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/content/rows/LevelObjectGroup.h"

namespace game {

namespace {

std::set<std::string> PropsOf(LevelSceneData& level, int theme, const ContentDataStorage& storage) {
    std::set<std::string> props;
    for (const auto& point : level.ObjectProps()) {
        const LevelObjectGroup* group = storage.LevelObjectGroupConfigs.Find(point->GroupID);
        if (!group) continue;
        // Theme 3 and object 12 give "3_12". All objects of the group are required, not just one.
        for (int prop : group->ObjectIDs) props.insert(fmt::format("{}_{}", theme, prop));
    }
    return props;
}

std::set<std::string> WallsOf(const LevelSceneData& level, int theme) {
    using enum LevelSide;
    // Left and right walls are as long as the level is high, top and bottom ones as it is wide.
    // Equal keys collapse in the set.
    return {WallModelKey(theme, Left, level.Height), WallModelKey(theme, Right, level.Height),
            WallModelKey(theme, Top, level.Width), WallModelKey(theme, Bottom, level.Width)};
}

} // namespace

/// Its theme must have all that its maps are built of.
void DungeonFloorConfig::Check(RowReport& report) const {
    report.NeedsAsset("ThemeID", fmt::format("LevelProps/Backgrounds/{}", ThemeID));
    report.NeedsAsset("ThemeID", fmt::format("LevelProps/Skyboxs/{}", ThemeID));
    for (int id : MapIDs) {
        const LevelMapConfig* map = report.Storage().LevelMapConfigs.Find(id);
        engine::Ref<LevelSceneData> layout;
        if (map) layout = engine::Assets::Load<LevelSceneData>(map->GetScenePrefabName());
        // Also covers an unknown map, so `map` is not null below.
        if (!layout) continue;
        LevelSceneData& level = engine::Instantiate(*layout);
        std::set<std::string> models = PropsOf(level, ThemeID, report.Storage());
        if (!map->DontBuildBarriers) models.merge(WallsOf(level, ThemeID));
        for (const std::string& model : models) report.NeedsAsset("ThemeID", model);
        // The instance serves only this check; without this, every map would leave one behind.
        engine::Destroy(&level.GetObject());
    }
}

} // namespace game
