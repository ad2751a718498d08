#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "game/content/levels/LevelEditorObjectPoint.h"
#include "game/content/levels/LevelEditorSpawningArea.h"

#include <optional>
#include <vector>

namespace engine {
class Renderer;
}

namespace game {

class RowReport;

/// The layout of one level, at the root of its template "Levels/" with the map's id. The objects below it say where
/// props stand and monsters appear; a `LevelDrawing` beside it adds them. It covers the ground from (0, 0) to
/// (Width, Height).
class LevelSceneData : public engine::Component {
public:
    using ObjectPoint = engine::Ref<LevelEditorObjectPoint>;
    using SpawningWave = std::vector<engine::Ref<LevelEditorSpawningArea>>;

    int ID = 0;
    int Width = 0;                // along x, in metres
    int Height = 0;               // along z
    int TimeDelay = 0;            // milliseconds from one wave to the next; 0: none comes by time
    int TimeSpawn = 0;            // milliseconds before the first wave
    bool ForceSpawnDelay = false; // the next wave comes when all monsters are gone
    bool ClearAllEnemy = false;   // a wave that comes by time replaces what is left of the last one
    int LimitEnemy = 0;           // monsters at one time, where they never end
    engine::Ref<engine::Renderer> GroundPlace;
    engine::Ref<engine::SceneObject> SpawnTriggerArea; // the first wave waits until the player enters it
    REFLECT(LevelSceneData, ID, Width, Height, TimeDelay, TimeSpawn, ForceSpawnDelay, ClearAllEnemy, LimitEnemy,
            GroundPlace, SpawnTriggerArea)

    /// In the order of the template. Points go when their prop stands, and leave an empty reference.
    const std::vector<ObjectPoint>& ObjectProps();
    /// None when the layout has no entrance.
    LevelEditorObjectPoint* GetPlayerSpawnPoint();

    /// The areas of each wave.
    const std::vector<SpawningWave>& SpawnArea();
    int MaxWave() { return static_cast<int>(SpawnArea().size()); }
    /// Waves count from 0; empty beyond the last.
    const SpawningWave& GetSpawnAreaByWave(int wave);
    /// The same, for modes that go on with the last wave.
    const SpawningWave& GetSpawnAreaByWaveLoop(int wave);
    int CountEnemy();
    bool IsSpawnByTrigger() const { return static_cast<bool>(SpawnTriggerArea); }

    /// What a floor on this layout would stumble over; its monsters come from the rows of that group.
    void Check(int spawningGroup, RowReport& report);

private:
    bool HasArea(int id);

    std::optional<std::vector<ObjectPoint>> props; // found when they are first asked for
    std::optional<std::vector<SpawningWave>> waves;
};

} // namespace game
