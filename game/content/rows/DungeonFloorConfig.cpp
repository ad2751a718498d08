#include "game/content/rows/DungeonFloorConfig.h"

#include "engine/assets/Assets.h"
#include "engine/core/SceneObject.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/LevelDrawing.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/content/rows/LevelObjectGroup.h"

namespace game {

/// Its theme must have all that its maps are built of.
void DungeonFloorConfig::Check(RowReport& report) const {
    report.NeedsAsset("ThemeID", fmt::format("LevelProps/Backgrounds/{}", ThemeID));
    report.NeedsAsset("ThemeID", fmt::format("LevelProps/Skyboxs/{}", ThemeID));
    for (int id : MapIDs) {
        const LevelMapConfig* map = report.Storage().LevelMapConfigs.Find(id);
        engine::Ref<LevelDrawing> drawing;
        if (map) drawing = engine::Assets::Load<LevelDrawing>(map->GetScenePrefabName());
        if (!drawing || drawing->map.empty()) continue;

        for (int number : drawing->PropGroups()) {
            const LevelObjectGroup* group = report.Storage().LevelObjectGroupConfigs.Find(number);
            if (!group) continue;
            for (int prop : group->ObjectIDs) report.NeedsAsset("ThemeID", fmt::format("{}_{}", ThemeID, prop));
        }
        if (map->DontBuildBarriers) continue;
        for (std::string_view side : {"Left", "Right", "Top", "Bottom"}) {
            bool isAcross = side == "Top" || side == "Bottom";
            std::size_t length = isAcross ? drawing->map.front().size() : drawing->map.size();
            report.NeedsAsset("ThemeID", fmt::format("Walls_{}_{}{}", ThemeID, side, length));
        }
    }
}

} // namespace game
