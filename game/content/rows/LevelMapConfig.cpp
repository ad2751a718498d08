/*
 * Checks a map by loading its layout template and running the checks of the layout itself, with
 * those for the spawning group done on a temporary copy.
 */
#include "game/content/rows/LevelMapConfig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "game/content/ContentCheck.h"
#include "game/content/levels/LevelDrawing.h"
#include "game/content/levels/LevelSceneData.h"

namespace game {

void LevelMapConfig::Check(RowReport& report) const {
    auto layout = engine::Assets::Load<LevelSceneData>(GetScenePrefabName());
    if (!layout) return report.Mistake(fmt::format("there is no layout {}", GetScenePrefabName()));
    if (auto* drawing = layout->GetComponent<LevelDrawing>()) drawing->Check(report);
    LevelSceneData& level = engine::Instantiate(*layout);
    level.Check(SpawningGroupID, report);
    // Without this, each checked map would leave its copy behind.
    engine::Destroy(&level.GetObject());
}

} // namespace game
