#include "game/content/rows/LevelMapConfig.h"

#include "engine/assets/Assets.h"
#include "game/content/ContentCheck.h"
#include "game/content/levels/LevelSceneData.h"

namespace game {

void LevelMapConfig::Check(RowReport& report) const {
    auto layout = engine::Assets::Load<LevelSceneData>(GetScenePrefabName());
    if (!layout) return report.Mistake(fmt::format("there is no layout {}", GetScenePrefabName()));
    layout->Check(SpawningGroupID, report);
}

} // namespace game
