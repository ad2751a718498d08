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

/// A wave in a template: files hold lists of records, not lists of lists.
template <class T>
struct SpawningAreaWrap {
    T SpawnAreas;
    REFLECT(SpawningAreaWrap, SpawnAreas)
};

/// The layout of one level, at the root of its template "Levels/" with the map's id. The objects below it say where
/// props stand and monsters appear; a `LevelDrawing` beside it adds them. It covers the ground from (0, 0) to
/// (Width, Height).
class LevelSceneData : public engine::Component {
public:
    using ObjectPoint = engine::Ref<LevelEditorObjectPoint>;
    using SpawningWave = std::vector<engine::Ref<LevelEditorSpawningArea>>;
    using SpawningWaves = std::vector<SpawningAreaWrap<SpawningWave>>;

    int ID = 0;
    int Width = 0;                // along x, in metres
    int Height = 0;               // along z
    int TimeDelay = 0;            // milliseconds from one wave to the next; 0: none comes by time
    int TimeSpawn = 0;            // milliseconds before the first wave
    bool ForceSpawnDelay = false; // the next wave comes when all monsters are gone
    int TimeDelaySpawn = 0;
    bool ClearAllEnemy = false; // a wave that comes by time replaces what is left of the last one
    int LimitEnemy = 0;         // monsters at one time, where they never end
    engine::Ref<engine::Renderer> GroundPlace;
    engine::Ref<engine::SceneObject> SpawnTriggerArea; // the first wave waits until the player enters it
    SpawningWaves areas;                               // none listed: those below it say which wave they belong to
    REFLECT(LevelSceneData, ID, Width, Height, TimeDelay, TimeSpawn, ForceSpawnDelay, TimeDelaySpawn, ClearAllEnemy,
            LimitEnemy, GroundPlace, SpawnTriggerArea, areas)

    /// In the order of the template. Points go when their prop stands, and leave an empty reference.
    const std::vector<ObjectPoint>& ObjectProps();
    /// None when the layout has no entrance.
    LevelEditorObjectPoint* GetPlayerSpawnPoint();

    /// The areas of each wave.
    const SpawningWaves& SpawnArea();
    /// Groups areas by their wave. Waves count from 1 without gaps, in the order of their first areas.
    void SetLevelSpawningData(const SpawningWave& all);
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
    bool hasWaves = false;
};

} // namespace game
