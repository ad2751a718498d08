#include "game/content/rows/LevelMapConfig.h"

#include "engine/assets/Assets.h"
#include "engine/core/SceneObject.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/LevelDrawing.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"

namespace game {

void LevelMapConfig::Check(RowReport& report) const {
    engine::Ref<LevelDrawing> drawing = engine::Assets::Load<LevelDrawing>(GetScenePrefabName());
    if (!drawing) return report.Mistake(fmt::format("{} is missing or holds no drawing", GetScenePrefabName()));
    for (const std::string& mistake : drawing->FindMistakes()) report.Mistake(mistake);
    for (int group : drawing->PropGroups()) report.NeedsRow("a letter", group, "LevelObjectGroupConfigs");

    const auto& spawning = report.Storage().SpawningAreaConfigs;
    for (const LevelDrawnArea& area : drawing->areas) {
        if (spawning.Find(SpawningGroupID, area.ID)) continue;
        report.Mistake(fmt::format("nobody appears in area {}: group {} has no row for it", area.ID, SpawningGroupID));
    }
    for (const LevelSpawningAreaConfig* row : spawning.Find(SpawningGroupID)) {
        if (std::ranges::count(drawing->areas, row->SpawningAreaID, &LevelDrawnArea::ID) > 0) continue;
        report.Mistake(
            fmt::format("has no area {}, where group {} wants monsters", row->SpawningAreaID, SpawningGroupID));
    }
}

} // namespace game
